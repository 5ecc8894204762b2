#pragma once

#include <QString>

class QWidget;

inline constexpr QChar storedApostrophe = u'\u02DD'; // in the text of a row's extensions

// The text in which a row of CONTROLS keeps what has no column: marked sections, and lines "key=value". It
// stores U+02DD in place of apostrophes.
class ControlExtensions {
public:
    explicit ControlExtensions(const QString &text) : text(text) {}

    QString clickScript() const { return section(u"Click"); }
    bool wrapsWords() const { return text.startsWith(u"[[WordWrap]]"); }
    int pageIndex() const; // -1 for none

    // Bold, colour and size as the user chose them. The form's own adjustment leaves such a size alone.
    void applyFont(QWidget &control) const;

private:
    QString section(QStringView name) const; // empty without one

    QString text;
};
