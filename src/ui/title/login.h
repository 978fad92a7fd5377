// What follows every login that went well.
#pragma once

struct Data_LoginInfo;

// Asks a guest without a name for one; then the game remembers the login.
void WelcomeGuest(const Data_LoginInfo &login);
