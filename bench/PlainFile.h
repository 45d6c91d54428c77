#pragma once

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <string>

#include "core/Array.h"
#include "core/Exception.h"

// The least that a safe save takes: written beside the old file, flushed and renamed.
inline void WritePlainly(const std::string& path, const sorel::Bytes& content) {
    const std::string beside = path + ".new";
    const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    const bool written = write(file, content.data(), content.size()) == content.Length() && fsync(file) == 0;
    close(file);
    if (!written || std::rename(beside.c_str(), path.c_str()) != 0)
        throw sorel::IOException("Writing " + path + " failed.");
}
