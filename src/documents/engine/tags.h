#pragma once

#include <QHash>
#include <QString>

#include <functional>
#include <vector>

// What a tag or a function puts into a page: data, which is escaped there, or markup that the system wrote.
struct TagText {
    TagText() = default;
    TagText(QString data) : text(std::move(data)) {}

    static TagText markup(QString text) {
        TagText value(std::move(text));
        value.isMarkup = true;
        return value;
    }

    QString text;
    bool isMarkup = false;
};

struct TTag {
    QString Name;        // with its "#" at both ends
    QString PlUpperName; // what the table was sorted by
    QString Desc;        // for menus; may be empty
    TagText Value;
    std::vector<TagText> AValue; // in a loop: one for each record
    bool Visible = true;         // menus offer it
};

// Tags by name and in the order in which they are replaced.
class TagTable {
public:
    // False when the name is taken.
    bool add(const QString &Name, const QString &Desc = {}, bool Visible = true);
    // By their names in Polish capitals; equal ones keep their order.
    void sort();
    void sortByAlphabet(); // in the order of people's lists
    void clear();
    void clearValues();

    TTag *find(const QString &name);
    const TTag *find(const QString &name) const { return const_cast<TagTable *>(this)->find(name); }
    bool contains(const QString &name) const { return places.contains(name); }

    // Those that stand in the text, in the table's order. A table may hold thousands, so the text is searched
    // for names instead of the names for the text.
    std::vector<const TTag *> standingIn(const QString &text) const;

    const std::vector<TTag> &all() const { return tags; }
    int count() const { return int(tags.size()); }

private:
    void sortBy(const std::function<bool(const QString &, const QString &)> &isBefore);

    std::vector<TTag> tags;
    QHash<QString, int> places;
    qsizetype longestName = 0;
};

// Between the first character and the first "_": "P" of "#P_Nazwisko#", nothing without a "_".
QString TagPrefix(const QString &name);

// An empty cell of a table keeps its height only with a character in it.
inline const QString emptyCell = QStringLiteral("\u00A0");
