// Whatever changes the rules on somebody's behalf: a character, an effect, an artifact, a skill.
// It says once, in Bind, when it acts and what it does:
//
//     // Seven damage as its turn begins.
//     self.OnMine(Bus::on개별턴시작_효과적용시점, [&self](Data_Character *) {
//         self.Act()->Add고정피해(7)->ApplyDataAndGraphic();
//     });
//
// The handler takes what the event passes; the word before it says which events concern it. characters/words.h has more
// words, for what rules often want.
#pragma once

#include "characters/active_entity.h"
#include "events/in_world_events.h"

enum class CharacterSide : int;

struct Affector : Listener {
	// For whom it acts: the carrier, the skill's user, the hero who holds the artifact.
	virtual Data_Character *Owner() const = 0;

	// On(event, handler) of Listener: always.

	// When the event is about me: its first character is my owner, its side is my owner's side.
	template <class... Rest, class Handler> void OnMine(Event<Data_Character *, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](Data_Character *who, Rest... rest) {
			if(who == Owner())
				handler(who, rest...);
		});
	}
	template <class Handler> void OnMine(Event<CharacterSide> &event, Handler handler)
	{
		On(event, [this, handler](CharacterSide side) {
			if(IsMySide(side))
				handler(side);
		});
	}
	template <class Handler> void OnTheirs(Event<CharacterSide> &event, Handler handler) // the opposing side
	{
		On(event, [this, handler](CharacterSide side) {
			if(IsTheirSide(side))
				handler(side);
		});
	}

	// When an action is aimed at my owner.
	template <class... Rest, class Handler> void OnAtMe(Event<ActiveEntity *, int, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](ActiveEntity *action, int index, Rest... rest) {
			if(action->대상캐릭터() == Owner())
				handler(action, index, rest...);
		});
	}
	// When my owner acts in person, not through an effect, an artifact or an item.
	template <class... Rest, class Handler> void OnByMe(Event<ActiveEntity *, int, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](ActiveEntity *action, int index, Rest... rest) {
			if(action->주체캐릭터.get() == Owner() && action->캐릭터is표면주체())
				handler(action, index, rest...);
		});
	}

	// When my owner is behind it, by whatever way: a bleeding or an artifact of its own counts, too.
	template <class... Rest, class Handler>
	void OnCausedByMe(Event<ActiveEntity *, int, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](ActiveEntity *action, int index, Rest... rest) {
			if(action->주체캐릭터 && action->주체캐릭터.get() == Owner())
				handler(action, index, rest...);
		});
	}

	// When anybody on my owner's side does it, suffers it or is behind it.
	template <class... Rest, class Handler> void OnOurs(Event<Data_Character *, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](Data_Character *who, Rest... rest) {
			if(IsOurs(who))
				handler(who, rest...);
		});
	}
	template <class... Rest, class Handler> void OnAtOurs(Event<ActiveEntity *, int, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](ActiveEntity *action, int index, Rest... rest) {
			if(IsOurs(action->대상캐릭터()))
				handler(action, index, rest...);
		});
	}
	template <class... Rest, class Handler>
	void OnCausedByOurs(Event<ActiveEntity *, int, Rest...> &event, Handler handler)
	{
		On(event, [this, handler](ActiveEntity *action, int index, Rest... rest) {
			if(IsOurs(action->주체캐릭터.get()))
				handler(action, index, rest...);
		});
	}
	bool IsOurs(const Data_Character *who) const; // not nobody
	bool IsTheirs(const Data_Character *who) const;

	// Changes my owner's maximum hit points, which are worked out anew as this begins and ends.
	template <class Handler> void OnMaxHP(Handler handler)
	{
		changesMaxHP = true;
		OnMine(Bus::onCalc최대생명력, [handler](Data_Character *, DataEntity *hp) { handler(*hp); });
		RefreshMaxHP();
	}
	void RefreshMaxHP() const
	{
		if(Owner()) // the hero goes before what was the hero's
			Bus::CallOn최대생명력변동(Owner());
	}

	// An action on my owner that nobody is seen to do, and one that my owner does to itself.
	ActiveEntity::Node Act() const { return ActiveEntity::Create(Owner()); }
	ActiveEntity::Node ActMyself() const { return ActiveEntity::Create(Owner(), Owner()); }

protected:
	void Unbound() override
	{
		if(changesMaxHP)
			RefreshMaxHP();
	}

private:
	bool changesMaxHP = false;
	bool IsMySide(CharacterSide side) const;
	bool IsTheirSide(CharacterSide side) const;
};

// What changes them for the hero, whoever that is just now: artifacts, scores, oaths, adversities.
struct HeroAffector : Affector {
	Data_Character *Owner() const final;
};
