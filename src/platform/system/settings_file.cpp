/*
 * Holds a settings file as a list of lines and finds sections and keys by searching that list anew
 * each time. Reads answer from the lines as last loaded, by the constructor or by a write. A write
 * locks the folder, loads the file again, changes or inserts one line and replaces the whole file,
 * so that changes made by others in between survive. The encoding found on loading is used again
 * on saving.
 */
#include "platform/system/settings_file.h"

#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QFile>
#include <QFileInfo>
#include <QSaveFile>

#include <algorithm>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

// Not trimmed(): a scrambled password may end in a no-break space.
QStringView withoutOuterBlanks(QStringView text) {
    // The carriage return counts as a blank because lines are split at the line feed only, so each
    // line of a Windows file still ends in one.
    const auto isBlank = [](QChar c) { return c == u' ' || c == u'\t' || c == u'\r'; };
    while (!text.isEmpty() && isBlank(text.front()))
        text = text.sliced(1);
    while (!text.isEmpty() && isBlank(text.back()))
        text.chop(1);
    return text;
}

bool isQuoted(QStringView value) {
    // A single quotation mark is no pair. Callers cut one character from both ends and rely on the
    // two being different ones.
    return value.size() > 1 && value.front() == value.back() &&
           (value.front() == u'"' || value.front() == u'\'');
}

bool isHeader(QStringView line) { return withoutOuterBlanks(line).startsWith(u'['); }

// Keeps other processes from writing between our reading and our replacing the file. The folder is locked
// because the file itself is replaced; nothing is left behind.
class FolderLock {
public:
    // Waits until any other holder has let go. The lock is advisory: it binds only programs that
    // lock the same folder.
    explicit FolderLock(const QString &folder)
        : descriptor(::open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        ::flock(descriptor, LOCK_EX);
    }
    // Closing the descriptor also gives up the lock.
    ~FolderLock() { ::close(descriptor); }
    Q_DISABLE_COPY_MOVE(FolderLock)

private:
    int descriptor;
};

} // namespace

SettingsFile::SettingsFile(const QString &path) : path(systemPath(path)) { load(); }

void SettingsFile::load() {
    QFile file(path);
    found = file.open(QIODevice::ReadOnly);
    const QByteArray bytes = found ? file.readAll() : QByteArray();
    // Recognizes an encoding by its byte order mark only; without one the result is empty.
    unicode = QStringConverter::encodingForData(bytes);
    marked = unicode.has_value();
    const bool plain = std::ranges::all_of(bytes, [](char byte) { return quint8(byte) < 128; });
    // Bytes beyond ASCII that form valid UTF-8 are taken as such. A purely ASCII file stays
    // without a Unicode encoding, so a letter added later is written in code page 1250.
    if (!unicode && !plain && bytes.isValidUtf8())
        unicode = QStringConverter::Utf8;
    const QString text = unicode ? QString(QStringDecoder(*unicode).decode(bytes)) : fromCodePage1250(bytes);
    // Even an empty text gives one empty line, so lines.first() and lines.last() exist after every
    // load.
    lines = text.split(u'\n');
}

void SettingsFile::save() {
    const QString text = lines.join(u'\n');
    // A text that code page 1250 can't hold turns the file into UTF-16 with a mark, by which the
    // next load recognizes it.
    if (!unicode && !fitsCodePage1250(text)) {
        unicode = QStringConverter::Utf16LE;
        marked = true;
    }
    const auto flags = marked ? QStringConverter::Flag::WriteBom : QStringConverter::Flag::Default;
    const QByteArray bytes = unicode ? QStringEncoder(*unicode, flags).encode(text) : toCodePage1250(text);
    QSaveFile file(path); // writes beside the file and replaces it at the end
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        throw Exception(u"Unable to write to %1"_s.arg(path));
    found = true;
}

qsizetype SettingsFile::headerOf(QStringView section) const {
    for (qsizetype at = 0; at < lines.size(); ++at) {
        const QStringView line = withoutOuterBlanks(lines[at]);
        if (isHeader(line) && line.endsWith(u']') &&
            withoutOuterBlanks(line.sliced(1).chopped(1)).compare(section, Qt::CaseInsensitive) == 0)
            return at;
    }
    return -1;
}

qsizetype SettingsFile::lineOf(QStringView section, QStringView key) const {
    const qsizetype header = headerOf(section);
    // The search ends at the next header, so the same key in a later section is not found. With a
    // doubled section or key the first one counts.
    for (qsizetype at = header + 1; header >= 0 && at < lines.size() && !isHeader(lines[at]); ++at) {
        const QStringView line = lines[at];
        const qsizetype equals = line.indexOf(u'=');
        if (equals >= 0 && withoutOuterBlanks(line.first(equals)).compare(key, Qt::CaseInsensitive) == 0)
            return at;
    }
    return -1;
}

QString SettingsFile::readString(QStringView section, QStringView key, const QString &fallback) const {
    const qsizetype at = lineOf(section, key);
    if (at < 0)
        return fallback;
    const QStringView line = lines[at];
    // Cut at the first "=", so "a=b=c" gives the value "b=c".
    const QStringView value = withoutOuterBlanks(line.sliced(line.indexOf(u'=') + 1));
    // Only the outer pair is removed, which gives back the inner quotation marks that writeString
    // has wrapped.
    return (isQuoted(value) ? value.sliced(1).chopped(1) : value).toString();
}

int SettingsFile::readInteger(QStringView section, QStringView key, int fallback) const {
    bool valid = false;
    const int value = readString(section, key).toInt(&valid);
    return valid ? value : fallback;
}

bool SettingsFile::readBool(QStringView section, QStringView key, bool fallback) const {
    // The value must be a number: "1" and "-1" are true, "0" is false, and a word such as "true"
    // gives the fallback.
    return readInteger(section, key, fallback) != 0;
}

void SettingsFile::writeString(const QString &section, const QString &key, const QString &value) {
    // Reading would strip outer blanks and one pair of quotation marks, so such a value gets a
    // pair of its own: 'x' is stored as "'x'".
    const bool needsQuotes = isQuoted(value) || withoutOuterBlanks(value).size() != value.size();
    QString line = key + u'=' + (needsQuotes ? u'"' + value + u'"' : value);
    if ((section + line).contains(u'\n') || line.contains(u'\r'))
        throw Exception(u"Unable to write to %1"_s.arg(path)); // a value of two lines would damage the file
    const FolderLock lock(QFileInfo(path).path());
    // Must come after the lock. Lines loaded earlier may lack what another program has written
    // since.
    load();
    if (!found && QFileInfo::exists(path)) // it can't be read, so its other lines would be lost
        throw Exception(u"Unable to write to %1"_s.arg(path));
    // The first line decides whether the new one ends in the Windows manner.
    const QString lineEnd = lines.first().endsWith(u'\r') ? u"\r"_s : QString();
    line += lineEnd;
    if (const qsizetype present = lineOf(section, key); present >= 0) {
        // An unchanged value leaves the file untouched.
        if (lines[present] == line)
            return;
        lines[present] = line;
    } else {
        lines.insert(placeForNewLine(section, lineEnd), line);
    }
    save();
}

// After the section's last line; a missing section begins at the end of the file.
qsizetype SettingsFile::placeForNewLine(const QString &section, const QString &lineEnd) {
    qsizetype header = headerOf(section);
    if (header < 0) {
        // A last line with content has no line end yet; the empty line added here supplies it.
        if (!withoutOuterBlanks(lines.last()).isEmpty())
            lines << QString();
        // The header goes before the final empty line, so the file still ends in a line end. An
        // empty file becomes "[A]", "key=value" and an empty line.
        header = lines.size() - 1;
        lines.insert(header, u'[' + section + u']' + lineEnd);
    }
    qsizetype end = header + 1;
    while (end < lines.size() && !isHeader(lines[end]))
        ++end;
    // Goes back over the blank lines that separate this section from the next, but never above the
    // header.
    while (end > header + 1 && withoutOuterBlanks(lines[end - 1]).isEmpty())
        --end;
    return end;
}

void SettingsFile::writeInteger(const QString &section, const QString &key, int value) {
    writeString(section, key, QString::number(value));
}

void SettingsFile::writeBool(const QString &section, const QString &key, bool value) {
    writeInteger(section, key, value);
}
