/*
 * Maps the number of a command to the list of its handlers and passes each raise through that
 * list. Register and Clear_SceneLocalUIEvent put new lists in place of old ones while Call walks
 * the one it found, so a handler may register or clear in the middle of a raise. The arguments
 * pass through untyped; the templates in the header cast them back.
 */
#include "core/ui_event.h"

#include "engine/log.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace {

struct Served {
	std::function<void(const void *args)> call;
	Ref<engine::Life> owner; // none lives for ever
	bool permanent;

	bool IsAlive() const { return !owner || !owner->over; }
};
// Never changed in place, so that a raise may walk the list that it began with.
using List = std::shared_ptr<const std::vector<Served>>;

// There for whoever comes first and whoever goes last.
std::unordered_map<int, List> &Events()
{
	static auto &events = *new std::unordered_map<int, List>;
	return events;
}

}

void Global_UIEventSystem::Call(int number, const char *name, const void *args)
{
	bool served = false;
	if(const auto found = Events().find(number); found != Events().end()) {
		const List now = found->second;
		// Life is asked just before each call, since an earlier handler may have ended this owner.
		// A handler added meanwhile waits for the next raise.
		for(const Served &handler : *now)
			if(handler.IsAlive()) {
				served = true;
				handler.call(args);
			}
	}
	if(!served && engine::InfoLogged())
		engine::Log(std::string("등록되지 않은 이벤트입니다 : ") + name);
}

void Global_UIEventSystem::Register(int number, EventRegistOption option, Handler handler, Ref<engine::Life> owner)
{
	List &list = Events()[number];
	auto longer = list ? std::make_shared<std::vector<Served>>(*list) : std::make_shared<std::vector<Served>>();
	longer->push_back({std::move(handler), std::move(owner), option == EventRegistOption::Permanent});
	list = std::move(longer);
}

void Global_UIEventSystem::Clear_SceneLocalUIEvent()
{
	auto &events = Events();
	for(auto entry = events.begin(); entry != events.end();) {
		auto kept = std::make_shared<std::vector<Served>>();
		// Permanent handlers go too once their owner is over.
		for(const Served &handler : *entry->second)
			if(handler.permanent && handler.IsAlive())
				kept->push_back(handler);
		if(kept->empty()) {
			entry = events.erase(entry);
		} else {
			entry->second = std::move(kept);
			++entry;
		}
	}
	engine::Log("UI Event Cleared");
}
