/*
 * Splits the numbers among forked processes and gathers their lines. The parent opens a temporary
 * file for each child before the fork, so both hold it; the child calls prepare and writes, and
 * the parent reads once wait has seen the last child end. An exception ends the numbers of its
 * process with a line that starts with failed.
 */
#include "many.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <thread>
#include <utility>

// Each process takes every so-manieth number and writes its lines to a file of its own.
std::vector<std::string> Many(int count, const std::function<std::function<std::string(int)>()> &prepare)
{
	int first = 0;
	if(const char *one = std::getenv("ONE")) {
		first = std::atoi(one);
		count = first + 1;
	}
	const int processes =
	    std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, std::max(count - first, 1));
	std::vector<std::FILE *> files;
	std::fflush(nullptr);
	for(int process = 0; process < processes; ++process) {
		files.push_back(std::tmpfile());
		if(fork() != 0)
			continue;
		try {
			const auto tell = prepare();
			// Of ten numbers and four processes, process 1 takes 1, 5 and 9.
			for(int i = first + process; i < count; i += processes) {
				std::fprintf(files.back(), "%s\n", tell(i).c_str());
				std::fflush(files.back());
			}
		} catch(const std::exception &failure) {
			std::fprintf(files.back(), "failed: %s\n", failure.what());
			std::fflush(files.back());
		}
		// This flushes no buffers, hence the fflush after each line.
		_exit(0);
	}
	while(wait(nullptr) > 0)
		;
	std::vector<std::string> lines;
	for(std::FILE *file : files) {
		// Parent and child share the file position, which stands behind the last line now.
		std::rewind(file);
		std::string line;
		for(int c; (c = std::fgetc(file)) != EOF;)
			if(c == '\n')
				lines.push_back(std::exchange(line, ""));
			else
				line += static_cast<char>(c);
		std::fclose(file);
	}
	if(std::getenv("LINES_TO")) {
		std::ofstream all(std::getenv("LINES_TO"));
		for(const std::string &line : lines)
			all << line << '\n';
	}
	return lines;
}
