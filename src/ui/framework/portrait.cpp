/*
 * Shows a character's portrait with a sign for good or evil, in one version made of widgets and
 * one made of sprites. Colouring and fading are written once in the base class and reach the parts
 * through Pictures, which the sprite version overrides. SetAs picks the sign, while Display hides
 * or shows by colour, so the two don't disturb each other. The player's settings are read in
 * OnCreate and not again here.
 */
#include "ui/framework/portrait.h"

#include "account/settings.h"
#include "core/ids/tendency.h"
#include "engine/animator.h"
#include "engine/fade.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/ui/label.h"

static const engine::ComponentType<Graphic_Portrait> type{"Graphic_Portrait"};
static const engine::ComponentType<Graphic_Portrait_SpriteRenderer> spriteType{"Graphic_Portrait_SpriteRenderer"};

// Relies on the order of the enum: both limits belong to the outer states, and what lies between
// them is Normal.
PortraitState PortraitOf(Tendency grade)
{
	return grade <= Tendency::악질적인   ? PortraitState::Evil
	       : grade >= Tendency::자비로운 ? PortraitState::Good
	                                     : PortraitState::Normal;
}

void Graphic_Portrait::Describe(engine::Fields &fields)
{
	fields("img", _img);
	fields.Optional("comingSoonText", _comingSoonText);
}

void Graphic_Portrait::OnCreate()
{
	// Hidden means fully transparent; the objects stay active.
	Display(Global_UserData::설정::displayStandingIllust);
	if(Global_UserData::설정::skinAnimation) // it breathes
		ScaleTo(GetObject(), {1, 1.02f}, 1.8f)->With(engine::Ease::InOutSine)->BackAndForth();
}

// The front one speaks for all in GetColor, so the main picture has to stay first.
std::vector<engine::Visual *> Graphic_Portrait::Pictures() const { return {_img, _evilObj, _goodObj}; }
engine::Color Graphic_Portrait::GetColor() const { return Pictures().front()->GetColor(); }

void Graphic_Portrait::SetColor(engine::Color color)
{
	for(engine::Visual *picture : Pictures())
		picture->SetColor(color);
}

// The exchange hands the callback to the first picture's tween and leaves the others an empty one,
// so it runs once and not three times.
void Graphic_Portrait::DOColor(engine::Color color, float duration, std::function<void()> onComplete)
{
	for(engine::Visual *picture : Pictures())
		ColorTo(*picture, color, duration)->Then(std::exchange(onComplete, {}));
}

// Sizes follow the width at the time of the call, so call it again after a resize. A width of 400
// gives signs of 80, placed at 76 and -68; below 150 the minimum of 30 holds.
void Graphic_Portrait::SetAs(PortraitState state)
{
	const float width = GetObject().Area().size.x;
	for(const auto &[sign, itsState] :
	    {std::pair(_goodObj.Get(), PortraitState::Good), {_evilObj.Get(), PortraitState::Evil}}) {
		engine::Object &object = sign->GetObject();
		object.SetActive(state == itsState);
		// Beside the head, be the picture small or large.
		object.SetSize(engine::Vec2{1, 1} * std::max(30.f, width * 0.2f));
		object.SetAnchoredPosition({width * 0.19f, width * -0.17f});
	}
}

// The second mirroring undoes that of the portrait. The scale is set, not turned over, so a
// repeated call does no harm.
void Graphic_Portrait::SetComingSoonTextFlip()
{
	if(_comingSoonText)
		_comingSoonText->GetObject().SetScale({-1, 1});
}

// The base's fields are not read, so _img stays unset here; that is why both Pictures and SetAs,
// which work with the base's parts, are overridden.
void Graphic_Portrait_SpriteRenderer::Describe(engine::Fields &fields)
{
	fields("sprites", _sprites);
	fields("goodSprite", _goodSprite);
	fields("evilSprite", _evilSprite);
	fields.Optional("normalSprite", _normalSprite);
	fields("sortingGroup", _sortingGroup);
	fields("useAnimation", _useAnimation);
	fields.Optional("comingSoonText", _comingSoonText);
}

void Graphic_Portrait_SpriteRenderer::OnCreate()
{
	Display(Global_UserData::설정::displayStandingIllust);
	// The animator may be missing. It runs if both the player and the template want it, and takes
	// the place of the base's breathing tween.
	if(engine::Animator *animator = GetObject().GetBelow<engine::Animator>(true))
		animator->SetEnabled(Global_UserData::설정::skinAnimation && _useAnimation);
}

// The template has to name at least one sprite, as GetColor takes the front one.
std::vector<engine::Visual *> Graphic_Portrait_SpriteRenderer::Pictures() const
{
	return {_sprites.begin(), _sprites.end()};
}

void Graphic_Portrait_SpriteRenderer::SetAs(PortraitState state)
{
	_goodSprite->SetActive(state == PortraitState::Good);
	_evilSprite->SetActive(state == PortraitState::Evil);
	// Without a sprite for it, Normal just hides the other two.
	if(_normalSprite)
		_normalSprite->SetActive(state == PortraitState::Normal);
}

void Graphic_Portrait_SpriteRenderer::SetLayerOrder(int order)
{
	// In the layer of the widgets, the order counts against their 0.
	_sortingGroup->layer = engine::Layer::Canvas;
	_sortingGroup->order = order;
}
