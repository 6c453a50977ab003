// Reads a ZIP pack that lies on the disk, one file at a time, and hands each to its caller.
#pragma once

#include "stage/data/ByteBuffer.h"

#include <functional>

class ZipLoader final {
public:
    explicit ZipLoader(std::string zipFile); // throws GameError when it cannot be read

    // Calls back with the part of the pack that has been read. 1: there was no other file.
    void loadNextFile(const std::function<void(double progress)>& completeCallback);
    [[nodiscard]] const std::string& currentFileName() const { return _currentFileName; }
    [[nodiscard]] const stage::Bytes& currentFileBytes() const { return _currentFileBytes; }

    void dispose(); // the pack is deleted

private:
    std::string _zipFile;
    stage::ByteBuffer _in;
    std::string _currentFileName;
    stage::Bytes _currentFileBytes;
};
