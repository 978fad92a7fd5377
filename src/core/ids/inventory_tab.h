// The shelves of the account's inventory.
#pragma once

enum class InventoryTab : int { 시작유물, 시작소모품, 프로필, 확장팩, 기타 };
