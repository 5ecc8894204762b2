#pragma once

#include "documents/engine/tags.h"

// A line of a template while it is compiled. What is put into it stands there as a mark, so that no tag,
// command or function is ever found in stored data. It is written out at the end, in the form that the place
// needs.
class LineText {
public:
    LineText() = default;
    LineText(QString line);

    const QString &text() const { return own; } // the template's own words, with the marks
    bool isEmpty() const { return own.isEmpty(); }
    void clear() { *this = {}; }

    // Gives the place behind what was put in; nothing empty leaves a mark.
    qsizetype replace(qsizetype at, qsizetype length, const TagText &value);
    void replaceAll(const QString &part, const TagText &value);
    void remove(const QString &part);

    QString html() const { return written(own, Form::page); }
    QString plain() const { return written(own, Form::plain); }
    QString sql() const { return written(own, Form::statement); } // apostrophes of the values are doubled
    QString plain(QStringView part) const { return written(part, Form::plain); }
    QString sql(QStringView part) const { return written(part, Form::statement); }
    static bool hasMarks(QStringView part);

private:
    enum class Form { page, plain, statement };
    QString written(QStringView part, Form form) const;

    QString own;
    std::vector<TagText> values;
};
