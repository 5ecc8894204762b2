#pragma once

#include <QString>
#include <QStringConverter>
#include <QStringList>

#include <optional>

// A settings file: sections in brackets, in them lines "key=value", names compared without regard to letter
// case. Other programs share these files. So every write starts from what stands on the disk, keeps all lines
// that it does not change, and replaces the file in one step.
class SettingsFile {
public:
    explicit SettingsFile(const QString &path); // backslashes allowed; a missing file reads as an empty one

    bool exists() const { return found; }
    QString readString(QStringView section, QStringView key, const QString &fallback = {}) const;
    int readInteger(QStringView section, QStringView key, int fallback = 0) const;
    bool readBool(QStringView section, QStringView key, bool fallback = false) const;

    void writeString(const QString &section, const QString &key, const QString &value);
    void writeInteger(const QString &section, const QString &key, int value);
    void writeBool(const QString &section, const QString &key, bool value);

private:
    void load();
    void save();
    // Line numbers, -1 for none.
    qsizetype headerOf(QStringView section) const;
    qsizetype lineOf(QStringView section, QStringView key) const;
    qsizetype placeForNewLine(const QString &section, const QString &lineEnd);

    QString path;
    bool found = false;
    QStringList lines;
    std::optional<QStringConverter::Encoding> unicode; // none: code page 1250
    bool marked = false;                               // the file begins with a byte order mark
};
