// Contracts: a companion serves until it has got what the party promised.
#pragma once

struct Data_Character;

struct Contract {
	static void 계약완료(); // the companion is free, the paper is gone
	static void 계약파기(); // the companion is sent away: the paper is gone, too
	static void Withdraw(const Data_Character &newcomer); // who doesn't come along is owed nothing
};
