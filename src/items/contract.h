// Contracts: a companion serves until it has got what the party promised.
#pragma once

struct Data_Character;

struct Contract {
	static void 계약완료();                                // the companion is free, the paper is gone
	static void Withdraw(const Data_Character &companion); // who leaves, or doesn't come along, is owed nothing
};
