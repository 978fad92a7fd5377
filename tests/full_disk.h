// Nothing can be written to any file for as long as it lives, as if the disk were full.
#pragma once

#include <sys/resource.h>

#include <csignal>

struct FullDisk {
	FullDisk()
	{
		std::signal(SIGXFSZ, SIG_IGN);
		getrlimit(RLIMIT_FSIZE, &usual);
		const rlimit none{0, usual.rlim_max};
		setrlimit(RLIMIT_FSIZE, &none);
	}
	~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
	FullDisk(const FullDisk &) = delete;

private:
	rlimit usual;
};
