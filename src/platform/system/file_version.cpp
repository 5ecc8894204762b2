#include "platform/system/file_version.h"

#include "platform/system/system_path.h"

#include <QFile>

#include <link.h>

#include <span>

namespace {

using Header = ElfW(Ehdr);
using ElfSection = ElfW(Shdr);

// Empty when the place lies outside the file: a damaged file must not be read past its end.
std::span<const char> partOf(std::span<const char> file, quint64 start, quint64 size) {
    return start <= file.size() && size <= file.size() - start ? file.subspan(start, size)
                                                               : std::span<const char>();
}

QByteArray textAt(std::span<const char> texts, quint64 start) {
    const auto rest = partOf(texts, start, start < texts.size() ? texts.size() - start : 0);
    return QByteArray(rest.data(), qstrnlen(rest.data(), rest.size()));
}

QByteArray carriedVersion(std::span<const char> file) {
    if (file.size() < sizeof(Header) || !std::ranges::equal(file.first(SELFMAG), QByteArrayView(ELFMAG)))
        return {};
    const auto &header = *reinterpret_cast<const Header *>(file.data());
    const auto table = partOf(file, header.e_shoff, quint64(header.e_shnum) * sizeof(ElfSection));
    if (header.e_shstrndx >= header.e_shnum || header.e_shoff % alignof(ElfSection) != 0 || table.empty())
        return {};
    const std::span sections(reinterpret_cast<const ElfSection *>(table.data()), header.e_shnum);
    const ElfSection &names = sections[header.e_shstrndx];
    for (const ElfSection &section : sections)
        if (textAt(partOf(file, names.sh_offset, names.sh_size), section.sh_name) == ".file_version")
            return textAt(partOf(file, section.sh_offset, section.sh_size), 0);
    return {};
}

} // namespace

QString fileVersion(const QString &path) {
    QFile file(systemPath(path));
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const uchar *content = file.map(0, file.size());
    if (!content)
        return {};
    return QString::fromLatin1(
        carriedVersion({reinterpret_cast<const char *>(content), size_t(file.size())}));
}
