// The currencies of an account.
#pragma once

enum class CurrencyType : int {
	Crystal = 0,
	AncientCoin = 1,
	MasterKey = 2,
	ExploreTicket = 3,
	DonationCoin = 5,
	Undefined = 99
};
