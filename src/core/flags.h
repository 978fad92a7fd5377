// Operators for enumerations whose members are bits. Such an enumeration says so beside its definition:
//   enum class CampaignBonus : int { ... };
//   template <> inline constexpr bool isFlags<CampaignBonus> = true;
#pragma once

template <class Enum> inline constexpr bool isFlags = false;
template <class Enum>
concept Flags = isFlags<Enum>;

template <Flags Enum> constexpr Enum operator|(Enum a, Enum b)
{
	return static_cast<Enum>(static_cast<int>(a) | static_cast<int>(b));
}
template <Flags Enum> constexpr Enum operator&(Enum a, Enum b)
{
	return static_cast<Enum>(static_cast<int>(a) & static_cast<int>(b));
}
template <Flags Enum> constexpr Enum operator~(Enum a) { return static_cast<Enum>(~static_cast<int>(a)); }
template <Flags Enum> constexpr Enum &operator|=(Enum &a, Enum b) { return a = a | b; }
template <Flags Enum> constexpr Enum &operator&=(Enum &a, Enum b) { return a = a & b; }

// Whether all bits of a member are set; some members are combinations.
template <Flags Enum> constexpr bool Has(Enum all, Enum member) { return (all & member) == member; }
