/*
 * Turns the actions of a fight into animation, movement and effects on a figure. Init comes first,
 * as it binds the kind and the animator that the rest relies on. PlayAsSubject wraps an action in
 * a Showing, gives some types a scene of their own and sends the others to Act, which lets one
 * action at a time hold the figure. From there the animator leads: entered states start moves, and
 * animation events play steps and rules. They read the action, its row and the target positions
 * that Act and HandleSubjectAction stored, until OnEndAnimation frees the figure.
 */
#include "presentation/figures/graphic_character.h"

#include "artifacts/artifact.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/local_save.h"
#include "core/main_camera.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/animation.h"
#include "engine/animator.h"
#include "engine/drawing/looks.h"
#include "engine/drawing/pictures.h"
#include "engine/if_alive.h"
#include "engine/sprite.h"
#include "presentation/combat_background.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/character_tween.h"
#include "presentation/figures/tendency_look.h"
#include "presentation/sound/animation_sounds.h"
#include "run/combat.h"
#include "run/combat_position.h"
#include "story/dialogue_loader.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using Type = ActiveEntityType;

// --- setting up

Graphic_Character *Graphic_Character::Of(const Data_Character *who)
{
	return who ? dynamic_cast<Graphic_Character *>(who->graphic.Get()) : nullptr;
}

// The drone goes first, so work done by its artifact is shown on the drone and not on the
// character named as subject.
Graphic_Character *Graphic_Character::Of(const ActiveEntity &action)
{
	Graphic_Character *drone = DroneOf(action);
	return drone ? drone : Of(action.주체캐릭터.get());
}

// Null unless the action comes from the artifact 마나제어장치 and the drone's place still exists.
Graphic_Character *Graphic_Character::DroneOf(const ActiveEntity &action)
{
	const Weak<Object> &place = Master_Combat::CombatInstance::_arbiterPos;
	const bool isItsWork = action.주체유물 && action.주체유물->artifactID() == ArtifactID::마나제어장치;
	return isItsWork && place ? place->GetBelow<Graphic_Character>(true) : nullptr;
}

void Graphic_Character::Init(const FigureKind &itsKind, const std::string &look)
{
	kind = &itsKind;
	_look = look;
	Object &object = GetObject();
	// The figure is put in the middle of its place before its position is read, so _originPos is
	// the place itself. Every way home leads there.
	object.SetLocalPosition({});
	_originPos = object.Position();
	_graphicSortingGroup = object.GetBelow<SortingGroup>(true);
	_mainAnimator = object.GetBelow<Animator>(true);

	// An animator below the object is required. The picture and the foot are optional, and their
	// users check for null.
	Object &body = _mainAnimator->GetObject();
	if(Object *picture = body.Find("Graphic"))
		_picture = picture->Get<Sprite>();
	if(Object *foot = body.Find("Foot"))
		_foot = foot->Get<Sprite>();
	RefreshSkinOption();
	_mainAnimator->SetAnimations(FindAnimationTable(std::string("Figure/") + kind->name));
	// From here on the animator drives OnEnterState and OnAnimationEvent, which read kind, so kind
	// was set at the top.
	_mainAnimator->onEnter.Add(this, [this](const std::string &state, const std::string &) { OnEnterState(state); });
	_mainAnimator->onEvent.Add(this, [this](const std::string &name, float value) { OnAnimationEvent(name, value); });
	body.Add<AnimationSoundHandler>().Init("ASH_Figure");
	for(const std::string &bank : kind->sounds)
		body.Add<AnimationSoundHandler>().Init(bank);
	// Comes last, so that the dressing finds the picture, the animator and the sounds in place.
	if(kind->dress)
		kind->dress(*this);
}

// Some have something to put on or off, such as the glasses of the maids.
void Graphic_Character::RefreshSkinOption()
{
	if(!_picture)
		return;
	const std::string look = _look + "/Option";
	// The option is stored under the first character of the kind, so all who share a kind share
	// its setting. A look without an option picture stays plain whatever was chosen.
	const bool isOn = !kind->who.empty() && HasPicture(look) &&
	                  Global_LocalSaveLoadHelper::SkinOption::GetSkinOption(kind->who.front());
	_picture->SetPicture(isOn ? look : _look);
}

std::string Graphic_Character::Appearance() const
{
	// Cuts off the first folder, so a raised weapon makes no difference: "Raised/Leylia/1" and
	// "Character/Leylia/1" both give "Leylia/1". Without a slash, find gives npos, which plus 1 is
	// 0, and the whole path is kept.
	const std::string path = _picture ? _picture->PicturePath() : "";
	return path.substr(path.find('/') + 1);
}

float Graphic_Character::OverHead() const
{
	const std::string path = _picture ? _picture->PicturePath() : "";
	// The top of the present picture in world units with a gap of 0.2, or 2.6 for a figure without
	// a picture.
	return path.empty() ? 2.6f : GetPicture(path).Top() * CanvasInWorld.y.y + 0.2f;
}

void Graphic_Character::SetActive(bool isActive)
{
	// The flag is cleared as it is read, so this runs once for each return. The tweens must stop
	// before the dissolve is set to 0, or a running one would go on dissolving the figure.
	if(isActive && std::exchange(_isDead, false)) { // it has come back, maybe before it was gone
		Tweens::Stop(*this);
		SetDissolve(0);
		_mainAnimator->speed = 1;
	}
	GetObject().SetActive(isActive);
	// The callback is taken out before it is called, so it runs once and may itself set a new one.
	if(isActive && onAppear)
		std::exchange(onAppear, nullptr)();
}

void Graphic_Character::SetDirection(CharacterSide side)
{
	Face(side);
	const bool isFoe = side == CharacterSide::Enemy && !Master_Combat::CombatInstance::_전투없이평화적으로끝남;
	if(_foot)
		_foot->SetPicture(side == CharacterSide::Ally ? "Figure/Foot/Ally"
		                  : isFoe                     ? "Figure/Foot/Enemy"
		                                              : "Figure/Foot/Neutral"); // whoever still talks is no enemy
}
void Graphic_Character::Face(CharacterSide side)
{
	_characterSide = side;
	// The sign mirrors the picture and also the x of each move's offset, see OnEnterState.
	_direction = side == CharacterSide::Ally ? 1 : -1;
	GetObject().SetScale({static_cast<float>(_direction), 1});
}

void Graphic_Character::SetColor(int color)
{
	const std::string look = _look + "/" + std::to_string(color);
	// A look without a picture for this color keeps the one it has, but the sounds below change
	// their element in any case.
	if(_picture && HasPicture(look))
		_picture->SetPicture(look);
	for(AnimationSoundHandler *sounds : GetObject().GetAllBelow<AnimationSoundHandler>(true))
		sounds->element = color;
}

void Graphic_Character::SetBearing(std::string_view bearing, bool on)
{
	_mainAnimator->SetBool(bearing, on);
	// The wound hangs at 74% of the height over the head, so it fits tall and small figures alike.
	// At the default 2.6 that is about 1.92.
	if(Object *wound = bearing == "Wounded" ? _mainAnimator->GetObject().Find("Graphic/Wound") : nullptr) {
		wound->SetActive(on);
		wound->SetLocalPosition({0.25f, OverHead() * 0.74f});
	}
}

void Graphic_Character::PlayCue(std::string_view cue)
{
	if(kind->onCue)
		kind->onCue(*this, cue);
	else
		_mainAnimator->SetTrigger(cue);
}

void Graphic_Character::On플레이어성향변동() { Graphic_VpCharacter::Refresh(GetObject()); }

// --- acting

void Graphic_Character::PlayAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
{
	// Runs at each landing. The weapon comes down first, and the landing is passed on even if the
	// figure has gone meanwhile, as the fight mustn't wait for it.
	const auto strike = [figure = Weak<Graphic_Character>(this), land = std::move(onEvent)] {
		if(figure)
			figure->RaiseWeapon(false);
		if(land)
			land();
	};
	const Ref<Showing> showing = new Showing(action, strike, std::move(onEnd));
	switch(action->type) {
	case Type::데들리돌입:
		Global_AsyncDelegate::StartRoutineDelegate(DeadlyBlow(this, showing));
		break;
	case Type::사망:
		// Only the death of the player gets the slow scene. All others fall at once and may say
		// their last words.
		if(action->주체캐릭터 && action->주체캐릭터->IsPlayer()) {
			Global_AsyncDelegate::StartRoutineDelegate(DeadlyBlow(this, showing));
		} else {
			PlayDie();
			Global_DialogueLoader::LoadSimpleDialog_사망(*action);
		}
		break;
	case Type::포획당함:
	case Type::플레이어도망:
		PlayDie();
		break;
	case Type::도망:
		// An escape is judged by the action at its root: one caused by a teleport vanishes, any
		// other runs. Without a root the type is 도망 itself, so it runs.
		if(const Type cause = action->rootEntity ? action->rootEntity->type : action->type;
		   cause == Type::Summoner_긴급전송 || cause == Type::Mage_텔레포트)
			PlayTeleport(showing);
		else
			PlayRunaway(showing);
		break;
	case Type::이동:
		PlayMove(showing);
		break;
	case Type::동료승급:
	case Type::동료능력개방:
		// Both show the same light, but only 동료승급 takes the figure off the stage afterwards.
		// 동료승급완료 brings it back.
		Global_AsyncDelegate::StartRoutineDelegate(Promotion(this, showing, action->type == Type::동료승급));
		break;
	case Type::동료승급완료:
		SetActive(true);
		if(Master_Combat::Datas::IsRestPhase())
			PlayRest();
		break;
	case Type::DataOnly:
		break; // nothing to see
	default:
		Act(showing);
		break;
	}
}

// Time all but stops, and everybody holds their breath.
Routine Graphic_Character::DeadlyBlow(Weak<Graphic_Character> figure, Ref<Showing> showing)
{
	// 데들리돌입 is the blow that is survived. The other type that leads here is the player's death,
	// which ends in PlayDie.
	const bool survives = showing->action->type == Type::데들리돌입;
	Sound_Combat::Instance->Play(Sound_Combat::최후의일격, SoundPlayOption::FadeBGM);
	Graphic_CombatBG::DimBG(0.8f);
	Global_UIEventSystem::Call_UIEvent(UIEventID::Share_ShowOverlayOuch);
	Global_GraphicInterpreter::DisableCurrentCriticalSlow();
	co_await Seconds(0.03f);
	Global_Time::SetTimeScale(0.05f, 1);
	co_await Seconds(0.47f);
	if(survives) {
		if(figure)
			VfxPool::LoadOneShotVfx("DeadlyActive", figure->GetObject().Position());
		// Outside the check for the figure, because the results of the action have to land even if
		// there is nobody left to show them on.
		showing->LandAll();
		co_await Seconds(1);
	} else if(figure) {
		figure->PlayDie();
	}
}

Routine Graphic_Character::Promotion(Weak<Graphic_Character> figure, Ref<Showing> showing, bool leaves)
{
	const ActiveEntity &action = *showing->action;
	// The light belongs to the subject of the first entry under event 0. If there is no such entry
	// or figure, the scene goes on without it.
	if(action.EventCount() > 0 && !action.GetSubEntities(0).empty())
		if(const Data_Character *grown = action.GetSubEntities(0)[0]->주체캐릭터.get(); grown && grown->graphic)
			VfxPool::LoadOneShotVfx("Teleport", grown->graphic->GetObject().Position());
	co_await Seconds(1);
	// The end is reported whether or not the figure still lives, and before it is hidden.
	showing->End();
	if(figure && leaves)
		figure->SetActive(false);
}

// While it has its hands full, whatever else it does is over at once, unless it needs no hands.
void Graphic_Character::Act(const Ref<Showing> &showing)
{
	const FigureKind::Act *act = kind->FindAct(showing->action->type);
	// Leaves before _acting is set, so an unseen action never blocks the next one.
	if(act && act->IsUnseen())
		return; // it is free to react to what lands
	// The figure is busy already. Lasting bools and steps still take effect, but no trigger, rule
	// or target is touched, since those belong to the first action. A shield raised during an
	// attack therefore shows without breaking the attack off.
	if(std::exchange(_acting, true)) {
		if(act && *act->turnsOff)
			_mainAnimator->SetBool(act->turnsOff, false);
		if(act && *act->turnsOn)
			_mainAnimator->SetBool(act->turnsOn, true);
		if(act && !act->steps.empty())
			PlaySteps(act->steps, showing);
		return;
	}
	// This is what sets _acting back to false, so it is registered before anything is played.
	showing->WhenOver(IfAlive(this, [this] { OnEndAnimation(); }));
	const ActiveEntity &action = *showing->action;
	// The animation events that follow refer to this action, and their count starts again from 0.
	_action = showing->action;
	_eventsSeen.clear();
	// The target's figure is preferred, then the place that the action names. With neither, the
	// positions of the previous action stay.
	if(const Data_Character *target = action.대상캐릭터(); target && target->graphic)
		SetTargetPos(target->graphic->GetObject().Position());
	else if(const auto place = PlaceOf(show::TargetPlace, action))
		SetTargetPos(*place);
	// Only a root action brings its figure to the front. OnEndAnimation puts it back.
	if(action.isRoot)
		SetFocus(true);
	// The weapon is raised against the other side only, never for help to a friend or to oneself.
	if(const Data_Character *target = action.대상캐릭터(); target && target->characterSide != _characterSide)
		RaiseWeapon(true);
	if(action.주체캐릭터)
		Global_SkillDialogLoader::OnSkill(action);
	HandleSubjectAction(showing);
}

void Graphic_Character::HandleSubjectAction(const Ref<Showing> &showing)
{
	// Stays null for an action without a row, and OnCustomEvent relies on that for event -1.
	_act = kind->FindAct(showing->action->type);
	if(!_act)
		return PlayLively(showing);
	// The cue makes the animation report landings and the end. With steps it is empty, as the
	// showing is handed to PlaySteps instead.
	const auto cue = [this, &showing] { return _act->steps.empty() ? CueFor(showing) : Cue{}; };
	if(*_act->turnsOff)
		_mainAnimator->SetBool(_act->turnsOff, false);
	// The bool carries the cue only where no trigger follows. Otherwise one action would be
	// reported by both.
	if(*_act->turnsOn)
		_mainAnimator->SetBool(_act->turnsOn, true, *_act->trigger ? Cue{} : cue());
	if(_act->appears) {
		SetActive(true);
		_mainAnimator->Play("Appear", 0, cue());
	}
	if(*_act->trigger)
		_mainAnimator->SetTrigger(_act->trigger, cue());
	if(!_act->steps.empty())
		PlaySteps(_act->steps, showing);
	if(_act->rule)
		_act->rule(*this, showing);
}

// An action that nobody has a row for. What follows from another one is seen on those whom it meets.
void Graphic_Character::PlayLively(const Ref<Showing> &showing)
{
	const ActiveEntity &action = *showing->action;
	if(!action.isRoot)
		return;
	// An action aimed at oneself may still strike others, so the first entry under event 0 tells
	// whom it meets. If that is a foe, DummyAction is played and not DummySupport.
	const Data_Character *target = action.대상캐릭터();
	if(target == action.주체캐릭터.get() && action.EventCount() > 0 && !action.GetSubEntities(0).empty())
		target = action.GetSubEntities(0)[0]->대상캐릭터();
	if(!target || target->characterSide == _characterSide)
		return Play("DummySupport", showing);
	// Must come before the trigger, because entering the state reads the target positions.
	if(target->graphic)
		SetTargetPos(target->graphic->GetObject().Position());
	Play("DummyAction", showing);
}

Cue Graphic_Character::CueFor(const Ref<Showing> &showing)
{
	// Both callbacks hold a reference, so the showing lives at least as long as the cue does.
	return {showing->action->EventCount(), [showing] { showing->Land(); }, [showing] { showing->End(); }};
}

void Graphic_Character::Play(const char *trigger, const Ref<Showing> &showing)
{
	_mainAnimator->SetTrigger(trigger, CueFor(showing));
}

void Graphic_Character::RaiseWeapon(bool isUp)
{
	// The folder of the picture is the only record of whether the weapon is up: "Character/Leylia"
	// becomes "Raised/Leylia" and back, or "RaisedBoss/Leylia" for a look in the boss style.
	constexpr std::string_view down = "Character/", up = "Raised/", upAsBoss = "RaisedBoss/";
	const std::string path = _picture ? _picture->PicturePath() : "";
	for(const std::string_view raised : {up, upAsBoss})
		if(!isUp && path.starts_with(raised))
			_picture->SetPicture(std::string(down) + path.substr(raised.size()));
	// A raised path no longer starts with "Character/", so raising twice changes nothing. A look
	// without a "$swung" part keeps its picture too.
	const Look *look = isUp && path.starts_with(down) ? FindLook(path) : nullptr;
	if(look && look->Fill("$swung"))
		_picture->SetPicture(std::string(look->style == FindStyle("boss") ? upAsBoss : up) + path.substr(down.size()));
	PlaceAuras();
}

void Graphic_Character::OnEndAnimation()
{
	SetFocus(false);
	RaiseWeapon(IsAboutToStrike());
	_acting = false;
	Object &object = GetObject();
	// Compares squares, so anything within 0.001 of home counts as being there.
	const bool isAway = (object.Position() - _originPos).SquaredLength() > 1e-6f;
	// The figure walks home only if nothing else moves it: the dead stay where they fell, and a
	// move that a state has started is left to finish.
	if(isAway && !_isDead && !Tweens::Running(object) && !HasLeftField())
		_moveHome = CharacterTween::MoveToTarget(object, _originPos, 0.3f);
}

void Graphic_Character::OnEnterState(const std::string &state)
{
	for(const FigureKind::Move *move : kind->FindMoves(state)) {
		// Offsets are written for a figure that looks to the right. For an enemy the direction is
		// -1, so {0.8, 0.9} becomes {-0.8, 0.9}.
		const Vec2 offset = move->to.offset * Vec2{static_cast<float>(_direction), 1};
		std::optional<Vec2> to;
		// OfTarget means the target's very place, InFrontOfTarget the point short of it by the
		// kind's reach. Other spots need an action to be found, and without one the move is
		// skipped.
		if(move->to.spot == At::OfTarget)
			to = _targetObjectPos + offset;
		else if(move->to.spot == At::InFrontOfTarget)
			to = _animationTargetPos + offset;
		else if(move->to.spot == At::AtHome)
			to = _originPos + offset;
		else if(_action)
			to = PlaceOf(move->to, *_action);
		if(!to)
			continue;
		// The image has to be left before the tween starts to carry the figure away.
		if(move->manner & FigureKind::LeavesImage)
			LeaveImage();
		const bool dives = move->manner & FigureKind::Dives;
		const Ref<Tween> tween = CharacterTween::MoveToTarget(GetObject(), *to, move->seconds, move->delay,
		                                                      dives ? Ease::InExpo : Ease::OutCirc, !dives);
		if(move->manner & FigureKind::Vanishes) {
			FadeIn();
			tween->Then([this] { VfxPool::LoadOneShotVfx(kind->arrival, GetObject().Position() + Vec2{0, 0.7f}); });
		}
		// The way home is remembered, just as the one from OnEndAnimation is.
		if(move->to.spot == At::AtHome)
			_moveHome = tween;
	}
}

// Event -1 belongs to the action, all others to the kind of figure.
void Graphic_Character::OnCustomEvent(int number)
{
	if(!_action)
		return;
	// Counts earlier events of the same number in this action. The sequence 0, 1, 0 gives nth 0, 0
	// and 1, so repeated events can be told apart by their steps.
	const int nth = static_cast<int>(std::ranges::count(_eventsSeen, number));
	_eventsSeen.push_back(number);
	// For an action without a row, -1 is looked up among the kind's events like any other number.
	if(number == -1 && _act)
		return PlayEventSteps(_act->atEvent, _action, nth);
	const FigureKind::Event *event = kind->FindEvent(number);
	if(!event)
		return;
	PlayEventSteps(event->steps, _action, nth);
	if(event->rule)
		event->rule(*this, *_action);
}

void Graphic_Character::OnAnimationEvent(const std::string &name, float value)
{
	// Maps the names used in the animations to calls. A name that isn't listed does nothing here.
	// SetTimeSlow keeps what SetTimeScale returns, and SetTimeNormal ends the slowness by letting
	// go of it.
	static const std::pair<const char *, void (*)(Graphic_Character &, float)> events[] = {
	    {"CallCustomEvent", [](Graphic_Character &self, float value) { self.OnCustomEvent(static_cast<int>(value)); }},
	    {"Shake", [](Graphic_Character &, float) { MainCamera::ShakeCamera(); }},
	    {"LargeShake", [](Graphic_Character &, float) { MainCamera::LargeShakeCamera(); }},
	    {"LittleShake", [](Graphic_Character &, float) { MainCamera::LittleShakeCamera(); }},
	    {"SetTimeSlow",
	     [](Graphic_Character &self, float scale) { self._timeScaleInstance = Global_Time::SetTimeScale(scale); }},
	    {"SetTimeNormal", [](Graphic_Character &self, float) { self._timeScaleInstance = {}; }},
	    {"DimBG", [](Graphic_Character &, float time) { Graphic_CombatBG::DimBG(time); }},
	    {"DimBG_SlowEnd", [](Graphic_Character &, float time) { Graphic_CombatBG::DimBG_SlowEnd(time); }},
	    {"WhiteOut", [](Graphic_Character &, float) { Graphic_CombatBG::WhiteOut(); }},
	    {"ChangeBg", [](Graphic_Character &,
	                    float type) { Graphic_CombatBG::ChangeBG(static_cast<Graphic_CombatBG::CombatBgType>(type)); }},
	    {"BlizzardBg", [](Graphic_Character &, float) { Graphic_CombatBG::SetAsBlizzard(); }},
	    {"Blizzard", [](Graphic_Character &, float) { Global_EnvironmentRenderer::Blizzard(); }},
	};
	for(const auto &[event, call] : events)
		if(name == event)
			return call(*this, value);
}

// A figure switched off in the middle of a slow scene gets no SetTimeNormal any more, so its hold
// on time is dropped here.
void Graphic_Character::OnDisable() { _timeScaleInstance = {}; }

void Graphic_Character::SetTargetPos(Vec2 floorPos)
{
	const Vec2 way = floorPos - GetObject().Position();
	const float length = way.Length();
	_targetObjectPos = floorPos;
	// Stops short of the target by the kind's reach: from x 0 to a target at x 5 with a reach of
	// 1.5, the point is x 3.5. At almost no distance there is no direction to divide by, and the
	// target's place itself is used.
	_animationTargetPos = length > 1e-5f ? floorPos - way * (kind->reach / length) : floorPos;
}

// --- marks of what is to come

void Graphic_Character::Mark(const char *stream, const std::vector<Vec2> &places)
{
	// Old marks go first, so only the newest set is ever waiting to be struck.
	DropMarks();
	for(const Vec2 place : places)
		_marks.emplace_back(VfxPool::LoadStreamVfx(stream, -1, place));
	SetBearing("Preparing", !_marks.empty());
}

// They lie in the amount of an effect, which comes last.
static int RememberedPlaces(const ActiveEntity &action)
{
	// Searches from the last event back and down into what follows from it. 0 means nothing found,
	// so the search goes on past it.
	for(int i = action.EventCount() - 1; i >= 0; --i) {
		const DataEntity *datum = action.GetData(i);
		if(datum && datum->type == DataEntity::Type::효과부여)
			return datum->효과변화.after;
		for(const ActiveEntity::Node &child : action.GetSubEntities(i))
			if(const int places = RememberedPlaces(*child))
				return places;
	}
	return 0;
}
void Graphic_Character::Mark(const char *stream, const ActiveEntity &action)
{
	std::vector<Vec2> places;
	// The remembered number stands for a set of places, which the helper turns back into
	// positions. 0 is what a failed search gives.
	for(const Data_CombatPosition &place : Global_CombatPositionHelper::GetCombatPositions(RememberedPlaces(action)))
		places.push_back(place.pos());
	Mark(stream, places);
}

std::optional<Vec2> Graphic_Character::TakeMark()
{
	while(!_marks.empty()) {
		const Weak<Vfx_Stream> mark = _marks.front();
		_marks.pop_front();
		// Updated with each mark taken, so Preparing ends together with the last one.
		SetBearing("Preparing", !_marks.empty());
		// A mark whose stream has already gone is skipped, and the next one is taken in its stead.
		if(!mark)
			continue;
		mark->ManualDestroy();
		return mark->GetObject().Position();
	}
	return {};
}

void Graphic_Character::DropMarks()
{
	// Ends when the result is empty. A mark at {0, 0} doesn't stop it, since the optional is
	// tested and not the position.
	while(TakeMark())
		;
}

// --- on screens and in cut-scenes

void Graphic_Character::SetFocus(bool isActive)
{
	// Figures rest at order 0, so 10 draws the acting one over its neighbours in the same layer.
	if(_graphicSortingGroup)
		_graphicSortingGroup->order = isActive ? 10 : 0;
}

void Graphic_Character::StandAmongWidgets()
{
	if(_graphicSortingGroup)
		_graphicSortingGroup->layer.reset();
}

void Graphic_Character::DisableAnimator() { _mainAnimator->SetEnabled(false); }
void Graphic_Character::PlayRest() { _mainAnimator->Play("RestIdle"); }

void Graphic_Character::PlayTrigger_ForCutScene(const std::string &trigger, Vec2 targetPos)
{
	// Set first, because the state that the trigger leads to may move towards the target. No cue
	// is attached, so nothing lands in a cut-scene.
	SetTargetPos(targetPos);
	_mainAnimator->SetTrigger(trigger);
}

void Graphic_Character::PlayBool_ForCutScene(const std::string &key, bool isActive)
{
	// Sets just the animator's bool. Unlike SetBearing, it doesn't show or hide the wound.
	_mainAnimator->SetBool(key, isActive);
}
