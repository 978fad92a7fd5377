/*
 * Raises the blocking event on construction and its counterpart on destruction, guarded because
 * destructors must not throw.
 */
#include "ui/framework/input_block.h"

#include "core/ui_event_id.h"
#include "engine/failure.h"

InputBlock::InputBlock() { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_입력차단); }

InputBlock::~InputBlock()
{
	engine::Guarded([] { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_입력차단해제); });
}
