#include "items/goal.h"

void Goal::SetValue(int newValue)
{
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
