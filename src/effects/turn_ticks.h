// What bleeding, burning and the like do: with the next turn, or over all the turns that the stacks last.
#pragma once

int Calc출혈피해(int 출혈중첩수, bool is예정된죽음);
int Calc화상피해(int 화상중첩수, bool is예정된죽음);
int Calc업화피해(int 업화중첩수, bool is예정된죽음);
int Calc씨앗피해(int 씨앗중첩수, bool is예정된죽음);
int Calc중독피해(int 대상의현재생명력, int 중독중첩수, bool is예정된죽음);
