// Scenes to look at the animations of figures without a fight: keys play what a hero's class can do, or set off the
// states of one figure.
#include "characters/active_entity.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "core/ids/active_entity_type.h"
#include "core/ids/character_id.h"
#include "core/ids/character_side.h"
#include "core/time_scale.h"
#include "core/waiting.h"
#include "devtools/console.h"
#include "engine/animator.h"
#include "engine/if_alive.h"
#include "engine/input.h"
#include "engine/log.h"
#include "presentation/figures/character_tween.h"

#include <optional>

using engine::Key;
using Type = ActiveEntityType;
namespace Input = engine::Input;

namespace {

// One key and the action it plays. Follow compares the letter with the keys that went down in this
// frame, so a held key does not repeat.
struct ActionKey {
	char key;
	Type action;
};
struct KeyMap {
	CharacterID hero;
	std::vector<ActionKey> keys; // of those that go down together, the last one counts
};

// Shared by two heroes, the Reaper and the Berserker. It has to stand above keyMaps, which copies
// it while the program's static data is being set up.
const std::vector<ActionKey> reaper{
    {'a', Type::Warrior_공격},      {'s', Type::Warrior_약점노리기},
    {'d', Type::Lancer_투창},       {'f', Type::Reaper_영혼강탈},
    {'g', Type::Reaper_그림리퍼},   {'z', Type::Reaper_예언},
    {'x', Type::Lancer_이중찌르기}, {'c', Type::Warrior_횡베기},
    {'v', Type::Warrior_방어},      {'b', Type::Warrior_데들리스트라이크},
    {'n', Type::Reaper_영혼태우기},
};
// A hero without a row here reacts to nothing but Space, since Update calls Follow for a matching
// row only. The rows leave out 'q', 'w', 'e' and 'p': Follow and FollowAngel read those
// themselves, and a row that used one would take it from them.
const KeyMap keyMaps[] = {
    {CharacterID::Scarlett_Lancer,
     {{'a', Type::Warrior_공격},
      {'s', Type::Warrior_약점노리기},
      {'d', Type::Lancer_투창},
      {'f', Type::Lancer_깊이찌르기},
      {'g', Type::Lancer_몸풀기},
      {'z', Type::Lancer_발경},
      {'x', Type::Lancer_사우전드드롭스},
      {'c', Type::Warrior_횡베기},
      {'v', Type::Warrior_더블슬래시},
      {'b', Type::Warrior_데들리스트라이크},
      {'n', Type::Lancer_트리플스탭},
      {'m', Type::Lancer_혼신의일격}}},
    {CharacterID::Scarlett_ArchKnight,
     {{'a', Type::Warrior_공격},
      {'s', Type::ArchKnight_무거운일격},
      {'d', Type::Knight_실드태클},
      {'f', Type::ArchKnight_체크메이트},
      {'g', Type::ArchKnight_검기해방},
      {'z', Type::Warrior_약점노리기},
      {'x', Type::Warrior_더블슬래시},
      {'c', Type::Warrior_횡베기},
      {'b', Type::Warrior_데들리스트라이크}}},
    {CharacterID::Scarlett_Reaper, reaper},
    {CharacterID::Scarlett_Berserker, reaper},
    {CharacterID::Scarlett_Paladin,
     {{'a', Type::Warrior_공격},
      {'s', Type::Warrior_약점노리기},
      {'d', Type::Warrior_더블슬래시},
      {'c', Type::Warrior_횡베기},
      {'v', Type::Warrior_방어},
      {'b', Type::Warrior_데들리스트라이크}}},
};

// Puts a hero and an enemy on their places, then turns key presses into actions that go to a
// figure's PlayAsSubject and are not applied. OnStart loads what Follow, Summon and AngelActs use
// later without checking it.
class AnimationTester final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("hero", _hero); }
	// The hero gets a figure but no Data_Character, so its actions are made with the target alone.
	// The target gets both, joined by AttachCombatGraphic.
	void OnStart() override
	{
		_refCharacter = Load(static_cast<CharacterID>(_hero), *_refPos);
		_refCharacter->SetDirection(CharacterSide::Ally);
		_testTarget = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Mushroam);
		_testTarget->characterSide = CharacterSide::Enemy;
		_testTarget->AttachCombatGraphic(Load(CharacterID::Mushroam, *_targetPos),
		                                 FigureLoader::Instance->LoadCombatHUD(_targetHudPos.Get()));
		// For other heroes _angel and _angelForPaladinTest stay empty. Whatever uses them has to
		// stay behind IsPaladin.
		if(IsPaladin()) {
			_angel = Global_CharacterDataGenerator::GetCharacterData(CharacterID::ArchAngel);
			_angelForPaladinTest = Load(CharacterID::ArchAngel, *_angelPos);
			_angel->AttachCombatGraphic(_angelForPaladinTest.Get(), nullptr);
			// Hidden until the delayed call in Summon shows it.
			_angelForPaladinTest->GetObject().SetActive(false);
		}
		Global_Time::EnableDebugMode();
	}
	void Update() override
	{
		if(Input::WentDown(Key::Space))
			ToggleSpeed();
		for(const KeyMap &map : keyMaps)
			if(static_cast<int>(map.hero) == _hero)
				Follow(map);
	}

private:
	static Figure *Load(CharacterID id, engine::Object &place)
	{
		return FigureLoader::Instance->LoadCharacterGraphic(id, &place);
	}
	bool IsPaladin() const { return _hero == static_cast<int>(CharacterID::Scarlett_Paladin); }

	// The held instance is also the switch: empty, a press stores a scale of 1.5; filled, a press
	// drops it. The log line comes first because it reads the state before the change.
	void ToggleSpeed()
	{
		engine::Log(_timeInstance ? "전투 배속 해제" : "전투 배속 설정");
		if(_timeInstance)
			_timeInstance.reset();
		else
			_timeInstance = Global_Time::SetTimeScale(1.5f);
	}

	// A key of the row goes first and ends the call, so 'a' and 'q' in the same frame play only
	// the action of 'a'.
	void Follow(const KeyMap &map)
	{
		// No break in the loop, so a later entry replaces an earlier one. If the Lancer's 'a' and
		// 's' go down together, 's' wins, as it stands later in the row.
		std::optional<Type> action;
		for(const ActionKey &each : map.keys)
			if(Input::WentDown(Key{each.key}))
				action = each.action;
		if(action)
			return Play(*_refCharacter, ActiveEntity::Create(*action, _testTarget.get())->Add추상이벤트());
		// The Paladin leaves here whether or not a key was pressed, so 'q' means a summoning for
		// it and never the curse below.
		if(IsPaladin())
			return FollowAngel();
		if(map.hero != CharacterID::Scarlett_ArchKnight && Input::WentDown(Key{'q'}))
			Play(*_refCharacter, ActiveEntity::Create(Type::Reaper_죽음의저주, _testTarget.get())
			                         ->Add추상이벤트()
			                         ->AddSubEntity(ActiveEntity::Create(_testTarget.get()), 0));
	}

	// One act a frame at most: with 'q' and 'w' together, only 'q' counts.
	void FollowAngel()
	{
		if(Input::WentDown(Key{'q'}))
			Summon(Type::ArchAngel_소환완료);
		else if(Input::WentDown(Key{'p'}))
			Summon(Type::ChaosAngel_소환완료);
		else if(Input::WentDown(Key{'w'}))
			AngelActs(Type::ArchAngel_디바인소드);
		else if(Input::WentDown(Key{'e'}))
			AngelActs(Type::ArchAngel_공격);
	}
	// The hero's figure plays the summoning, with the arrival as its sub entity. 'q' and 'p'
	// differ in that arrival alone; both show the same angel figure.
	void Summon(Type arrival)
	{
		Play(*_refCharacter, ActiveEntity::Create(Type::Paladin_대천사소환, _angel.get())
		                         ->Add추상이벤트()
		                         ->AddSubEntity(ActiveEntity::Create(arrival, _angel.get(), _angel.get()), 0));
		// Delayed calls survive a change of scene, and this lambda holds a bare this, hence
		// IfAlive. The wait runs in game time, not real time.
		Global_AsyncDelegate::InvokeDelay(
		    engine::IfAlive(this, [this] { _angelForPaladinTest->GetObject().SetActive(true); }), 1.6667f);
	}
	// Played by the angel's own figure. Unlike the hero the angel has data, so it is handed over
	// along with the target.
	void AngelActs(Type type)
	{
		Play(*_angelForPaladinTest, ActiveEntity::Create(type, _angel.get(), _testTarget.get())->Add추상이벤트());
	}

	// Shown only: nothing happens to anybody.
	void Play(Figure &figure, ActiveEntity::Node action)
	{
		// PlayAsSubject gets a bare pointer. The member keeps the action until the next Play
		// replaces it; the parameter alone would be gone when this call returns.
		_played = action;
		figure.PlayAsSubject(_played.get(), nullptr, nullptr);
	}

	// Kept as a number for the scene's "hero" field; the Lancer stands in when the scene sets
	// none.
	int _hero = static_cast<int>(CharacterID::Scarlett_Lancer);
	engine::Child<engine::Object> _refPos{this, "Places/Ally0"}, _targetPos{this, "Places/Enemy1"},
	    _targetHudPos{this, "Huds/Enemy1"}, _angelPos{this, "Places/Ally1"};
	engine::Weak<Figure> _refCharacter, _angelForPaladinTest;
	// Owned here, because the actions are made from bare pointers to them.
	Ref<Data_Character> _testTarget, _angel;
	ActiveEntity::Node _played;
	std::optional<Global_Time::TimeScaleInstance> _timeInstance;
};
const engine::ComponentType<AnimationTester> testerType{"AnimationTester"};

// The animator of one figure, by hand.
class Graphic_TestCharacter final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("target", _animtionTargetPos); }
	// Keys only set triggers and flags. The figure moves when the animator reports a state it has
	// entered, so the movement follows the animation and not the key.
	void OnCreate() override
	{
		_mainAnimator = GetObject().GetBelow<engine::Animator>(true);
		_mainAnimator->onEnter.Add([this](const std::string &name, const std::string &) { Move(name); });
	}
	// Read at each enabling: where the figure stands then is where "Back" returns it.
	void OnEnable() override { _originPos = GetObject().Position(); }
	void Update() override
	{
		static constexpr std::pair<char, const char *> triggers[] = {
		    {'q', "WeakPoint"},   {'a', "Attack"},  {'z', "Tackle"}, {'x', "Hammer"},
		    {'c', "DoubleSlash"}, {'v', "Defense"}, {'s', "Spell"},  {'d', "DeadlyStrike"},
		};
		// Each key is asked for itself, so several that go down in one frame all set their
		// triggers.
		for(const auto &[key, trigger] : triggers)
			if(Input::WentDown(Key{key}))
				_mainAnimator->SetTrigger(trigger);
		// A flag, not a trigger: it holds from 'f' until 'h', so that 'g' can be tried with and
		// without it.
		if(Input::WentDown(Key{'f'}))
			_mainAnimator->SetBool("HeavyStander", true);
		if(Input::WentDown(Key{'g'}))
			_mainAnimator->SetTrigger("Ouch");
		if(Input::WentDown(Key{'h'}))
			_mainAnimator->SetBool("HeavyStander", false);
	}

private:
	// "Tackle" waits 0.3 seconds and then takes 0.15 to reach the target; "Back" sets out for the
	// origin at once and takes 0.3. A state without a row moves nothing.
	void Move(const std::string &state)
	{
		struct Way {
			std::string_view state;
			float time, delay;
		};
		static constexpr Way ways[] = {{"Back", 0.3f, 0},           {"Attack", 0.3f, 0},    {"DoubleSlash", 0.3f, 0},
		                               {"WeakPoint", 0.15f, 0.35f}, {"DeadlyStrike", 1, 0}, {"Tackle", 0.15f, 0.3f}};
		for(const Way &way : ways)
			if(way.state == state)
				CharacterTween::MoveToTarget(GetObject(), state == "Back" ? _originPos : _animtionTargetPos, way.time,
				                             way.delay);
	}

	engine::Weak<engine::Animator> _mainAnimator;
	// The target is a default that the scene's "target" field can replace; the origin is set by
	// OnEnable.
	engine::Vec2 _originPos, _animtionTargetPos{2, -1};
};
const engine::ComponentType<Graphic_TestCharacter> characterType{"Graphic_TestCharacter"};

}
