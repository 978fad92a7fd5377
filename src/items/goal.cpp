/*
 * Changes a goal's state and calls OnChange only when something really changed.
 */
#include "items/goal.h"

#include "campaign/saved_text.h"

void Goal::SetValue(int newValue)
{
	newValue = Kept(newValue);
	if(newValue == value)
		return;
	value = newValue;
	OnChange();
}

void Goal::Dispose()
{
	if(disposed)
		return;
	disposed = true;
	OnChange();
}
