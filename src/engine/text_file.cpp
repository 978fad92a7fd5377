/*
 * Reads a file in binary mode, so that line ends and other bytes arrive unchanged, and returns
 * them as one string.
 */
#include "engine/text_file.h"

#include "engine/failure.h"

#include <fstream>
#include <sstream>

namespace engine {

std::string ReadTextFile(const std::string &path)
{
	std::ifstream file(path, std::ios::binary);
	std::ostringstream text;
	if(!file || (file.peek() != file.eof() && !(text << file.rdbuf())))
		throw DataError(path + " can't be read");
	return text.str();
}

}
