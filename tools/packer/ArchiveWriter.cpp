/*
 * Goes over the files once and gathers names, offsets, sizes and flags in streams of their own,
 * beside one for the data. The archive is then a header of version, data size and file count,
 * followed by these streams in that order.
 */
#include "packer/ArchiveWriter.h"

#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"

namespace sorel::packer {

Bytes WriteArchive(const FileMap& files) {
    constexpr int VERSION = 1;
    ByteArrayOutputStream data;
    ByteArrayOutputStream names, offsets, sizes, flags;
    for (const auto& [name, content] : files) {
        StreamUtil::WriteString(names, name);
        // Taken before the content is written, so it counts from the start of the data part and is
        // 0 for the first file.
        StreamUtil::WriteInt(offsets, static_cast<int>(data.Size()));
        StreamUtil::WriteInt(sizes, content.Length());
        StreamUtil::WriteByte(flags, 0);
        StreamUtil::Write(data, content, true);
    }
    ByteArrayOutputStream archive;
    StreamUtil::WriteInt(archive, VERSION);
    StreamUtil::WriteInt(archive, static_cast<int>(data.Size()));
    StreamUtil::WriteInt(archive, static_cast<int>(files.size()));
    for (const ByteArrayOutputStream* part : {&names, &offsets, &sizes, &flags, &data}) archive.Write(part->View());
    return archive.ToByteArray();
}

}  // namespace sorel::packer
