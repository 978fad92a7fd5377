// What can go wrong in the game itself. The engine's roots catch these, log them and go on.
#pragma once

#include <stdexcept>
#include <string>

struct Data_Character;
enum class EffectID : int;
enum class SkillID : int;

struct TarselException : std::runtime_error {
	using std::runtime_error::runtime_error;
};

// A base operation that must be overridden, or a case that has no handling.
struct TarselNotImplementedException : TarselException {
	using TarselException::TarselException;
};

// Outside and inside the state of a run.
struct OutWorldException : TarselException {
	using TarselException::TarselException;
};
struct InWorldException : TarselException {
	using TarselException::TarselException;
};

struct TarselStringParseException : OutWorldException {
	using OutWorldException::OutWorldException;
};

struct SkillNotFoundException : TarselNotImplementedException {
	explicit SkillNotFoundException(SkillID skillID);
	SkillID _refID;
};

struct EffectNotExistInListException : InWorldException {
	// ownerName is the owner as it appears in the log.
	EffectNotExistInListException(const Data_Character *owner, const std::string &ownerName, EffectID effectID);
	const Data_Character *_refOwner;
	EffectID _refID;
};
