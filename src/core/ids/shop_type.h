// Who sells.
#pragma once

enum class ShopType : int { 일반상점, 야시장, 필라인상점, 필라인특별상점, 장물거래 };
