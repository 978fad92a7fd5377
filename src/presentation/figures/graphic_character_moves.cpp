// How a figure goes to another place, and how it leaves the fight.
#include "presentation/figures/graphic_character.h"

#include "characters/character.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "engine/fade.h"
#include "engine/if_alive.h"
#include "engine/sprite.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/character_tween.h"
#include "story/talk_lines.h"

#include <cmath>

using namespace engine;

// In another place of the tree, but where it was to the eye. It keeps looking the way it looked.
static void SetParentOnly(Object &object, Object *parent)
{
	// The place is read before the parent changes and written back after, since a new parent would
	// carry the object along. Without a parent nothing changes.
	const Vec2 here = object.Position();
	if(parent)
		object.SetParent(parent);
	object.SetPosition(here);
}

bool Graphic_Character::HasLeftField() const { return std::abs(GetObject().Position().x) > 9; }

void Graphic_Character::ReserveMove(CharacterHud *hud, Object *place, Object *hudPlace)
{
	// The tree changes now and the eye sees it later: each reservation waits in the queue for one
	// PlayMove, in the same order. The places are held weakly, as they may be gone by then.
	SetParentOnly(GetObject(), place);
	if(hud)
		SetParentOnly(hud->GetObject(), hudPlace);
	_reservedMovePosQueue.push_back({place, hudPlace});
}

void Graphic_Character::MoveTo(Object *place)
{
	GetObject().SetParent(place);
	GetObject().SetLocalPosition({});
	// This is the new home at once, without a tween and without touching the queue.
	_originPos = GetObject().Position();
}

void Graphic_Character::PlayMove(const Ref<Showing> &showing)
{
	if(_reservedMovePosQueue.empty())
		return LogError("이동 예약과 이동 호출의 짝이 맞지 않음");
	const Data_MoveReserve reserved = _reservedMovePosQueue.front();
	_reservedMovePosQueue.pop_front();
	// The figure already hangs below the place reserved last. With A and then B reserved, the
	// first move must aim at A by its position in the world, while the second only has to reach
	// zero below B.
	const bool isLast = _reservedMovePosQueue.empty();
	const Vec2 oldHome = _originPos;
	if(reserved.Character_ReservePos)
		_originPos = reserved.Character_ReservePos->Position();

	Object &object = GetObject();
	// Only a figure that stands at home or is just returning hops over. One that is busy elsewhere
	// is left alone, and only its home has changed.
	const bool wasOnItsWayHome = _moveHome && _moveHome->IsRunning();
	const bool isAtHome = (object.Position() - oldHome).SquaredLength() < 1e-10f;
	// Otherwise the old tween would go on pulling it to the home it has left.
	if(wasOnItsWayHome)
		_moveHome->Stop();
	if(wasOnItsWayHome || (isAtHome && !Tweens::Running(object))) {
		_mainAnimator->SetTrigger("Hop");
		if(isLast)
			CharacterTween::MoveToLocalZero(object, 0.3f, 0, Ease::OutCirc);
		else
			CharacterTween::MoveToTarget(object, _originPos, 0.3f);
	}

	// The action is over when the display has arrived.
	const CharacterHud *hud = showing->action->주체캐릭터 ? showing->action->주체캐릭터->hud.Get() : nullptr;
	// With no display to wait for, the action lasts as long as the hop would.
	if(!hud)
		return Global_AsyncDelegate::InvokeDelay([showing] { showing->End(); }, 0.3f);
	// The same choice as for the figure: zero below the last place, a world position for those
	// before, and zero also when the reserved place is gone.
	const Ref<Tween> tween = isLast || !reserved.HUD_ReservePos
	                             ? MoveLocalTo(hud->GetObject(), {}, 0.3f)
	                             : engine::MoveTo(hud->GetObject(), reserved.HUD_ReservePos->Position(), 0.3f);
	tween->With(Ease::OutCirc)->Finally([showing] { showing->End(); });
}

// --- leaving the fight

void Graphic_Character::PlayDie()
{
	// The first star asks whether the kind names such a state at all. While it is on, death is not
	// shown here; a cue of the kind can still call Dissolve itself.
	if(_isDead || (*kind->staysWhile && _mainAnimator->GetBool(kind->staysWhile)))
		return;
	if(!_mainAnimator->GetBool("KnockDown")) // who lies there already
		_mainAnimator->SetTrigger("Die");
	Dissolve();
}

void Graphic_Character::Dissolve()
{
	// Dying, running away and a cue may all lead here, but only the first call starts the tween
	// and the leaving.
	if(std::exchange(_isDead, true))
		return;
	DropMarks();
	Tweens::Start(*this, 1, [this] { return [this](float way) { SetDissolve(way); }; })
	    ->With(Ease::Linear)
	    ->Then([this] { LeaveAtOnce(); });
}

void Graphic_Character::SetDissolve(float part)
{
	for(Sprite *sprite : GetObject().GetAllBelow<Sprite>(true))
		sprite->SetDissolve(part);
}

void Graphic_Character::FadeIn()
{
	OpacityGroup *group = GetObject().Get<OpacityGroup>();
	if(!group)
		group = &GetObject().Add<OpacityGroup>();
	// A fade still running would go on writing its own opacity over the 0 set next.
	Tweens::Stop(*group);
	group->SetOpacity(0);
	FadeTo(*group, 1, 0.4f);
}

void Graphic_Character::LeaveImage()
{
	if(!_picture)
		return;
	// The image hangs beside the figure, not below it, so it stays behind when the figure moves
	// on. Its scale comes from the diagonal of the world matrix: a mirrored picture stays
	// mirrored, a turn is not taken over.
	const Affine place = _picture->GetObject().World();
	Object &image = Object::Create("Image", GetObject().Parent());
	image.SetPosition(place.origin);
	image.SetScale({place.x.x, place.y.y});
	SortingGroup &group = image.Add<SortingGroup>();
	group.layer = Layer::Figures;
	group.order = -1;
	Sprite &sprite = image.Add<Sprite>();
	sprite.SetPicture(_picture->PicturePath());
	constexpr Color pale{0.7f, 0.8f, 1, 0.7f};
	constexpr float seconds = 0.6f;
	sprite.SetColor(pale);
	ColorTo(sprite, pale.WithAlpha(0), seconds);
	image.DestroyAfter(seconds);
}

void Graphic_Character::LeaveAtOnce() { Global_AsyncDelegate::StartRoutineDelegate(Leave(this)); }

Routine Graphic_Character::Leave(Weak<Graphic_Character> figure)
{
	// Not quite at once: while an action plays it waits, and asks anew each frame whether the
	// figure still exists. The removal itself is left to onDestroy.
	while(figure && figure->_acting)
		co_await NextFrame();
	if(figure && figure->onDestroy)
		figure->onDestroy();
}

void Graphic_Character::PlayRunaway(const Ref<Showing> &showing)
{
	if(const Ref<Data_Character> &who = showing->action->주체캐릭터; who && who->row.companion)
		LoadSimpleDLEvent(who->Is노예() ? SimpleDLEventType::아군노예가도망치며하는말
		                                : SimpleDLEventType::적대상황에서도망치며하는말,
		                  who.get());
	Global_AsyncDelegate::StartRoutineDelegate(RunAway(this, showing));
}

// Its last action may take it off the field; then there is no way left to run.
Routine Graphic_Character::RunAway(Weak<Graphic_Character> figure, Ref<Showing> showing)
{
	while(figure && figure->_acting)
		co_await NextFrame();
	if(!figure)
		co_return;
	if(figure->HasLeftField())
		co_return figure->Dissolve();
	// Without an animation of running, the trigger and the dissolving go side by side. With one,
	// the figure dissolves only after the animation has ended.
	if(!figure->kind->runsAway) {
		figure->_mainAnimator->SetTrigger("Runaway");
		co_return figure->Dissolve();
	}
	figure->SetFocus(true);
	figure->_action = showing->action;
	// The showing ends even if the figure is gone by then. When isSeenOff is set it ends a second
	// later, which is as long as the dissolving takes.
	figure->_mainAnimator->Play("Runaway", 0, {.onEnd = [figure, showing] {
		                            if(figure) {
			                            figure->_mainAnimator->speed = 0; // it stays where it has run to
			                            figure->Dissolve();
			                            if(figure->kind->isSeenOff)
				                            return Global_AsyncDelegate::InvokeDelay([showing] { showing->End(); }, 1);
		                            }
		                            showing->End();
	                            }});
}

void Graphic_Character::PlayTeleportScale_ForCutScene()
{
	Object &body = _mainAnimator->GetObject();
	// It narrows to nothing in 0.3 while it stretches and rises for 0.5, so it is out of sight
	// before the rise is over.
	ScaleXTo(body, 0, 0.3f)->With(Ease::OutBack);
	ScaleYTo(body, 2, 0.5f);
	MoveYTo(body, 2, 0.5f);
}

void Graphic_Character::PlayTeleport(const Ref<Showing> &showing)
{
	PlayTeleportScale_ForCutScene();
	// 0.6 outlasts the longest tween above, which takes 0.5. The showing ends in any case, the
	// leaving only if the figure still lives.
	Global_AsyncDelegate::InvokeDelay(
	    [leave = IfAlive(this, [this] { LeaveAtOnce(); }), showing] {
		    showing->End();
		    leave();
	    },
	    0.6f);
}
