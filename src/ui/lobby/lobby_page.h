// A page of the lobby: it shows while its entry of the menu is chosen.
#pragma once

#include "core/ids/lobby_menu.h"
#include "core/ui_event_id.h"
#include "ui/framework/interface_base.h"

template <class T, LobbyMenu own> class LobbyPage : public Interface_Base<T> {
public:
	void OnCreate() override
	{
		Interface_Base<T>::OnCreate();
		this->CallOn(UIEventID::Title_Open로비메뉴UI, [this](LobbyMenu menu) {
			if(menu != own)
				this->Close();
			else if(!this->IsShowing())
				this->Open();
		});
		this->CloseOn(UIEventID::Title_Close로비UI);
	}
};
