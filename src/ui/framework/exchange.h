// For screens that ask what should go when something new doesn't fit. Several newcomers wait for each other, and the
// scene waits for them all.
#pragma once

#include "core/scene_manager.h"
#include "ui/framework/interface_base.h"

#include <deque>
#include <optional>

template <class Screen> class Interface_Exchange : public Interface_Base<Screen> {
public:
	void OnRefObjectClosed() override { ShowNext(); }

protected:
	using Action = std::function<void()>;

	void Ask(std::function<void(Screen &)> fill, Action onEnd)
	{
		_requests.push_back({std::move(fill), std::move(onEnd)});
		if(_hold)
			return;
		_hold.emplace(SceneHold::SomebodyWaits);
		ShowNext();
	}
	void End() // the one that shows has its answer
	{
		if(!this->IsShowing())
			return; // on its way already
		const Action onEnd = _requests.front().onEnd;
		_requests.pop_front();
		this->Close();
		if(onEnd)
			onEnd();
	}

private:
	void ShowNext()
	{
		if(_requests.empty())
			return _hold.reset();
		this->Open();
		_requests.front().fill(*this->_refObject);
	}

	struct Request {
		std::function<void(Screen &)> fill;
		Action onEnd;
	};
	std::deque<Request> _requests; // the first one shows
	std::optional<SceneHold> _hold;
};
