#pragma once

#include <QString>

#include <vector>

// What takes a place in a page: data, which is escaped, or markup that the system wrote.
class PageValue {
public:
    PageValue(const QString &data) : html(data.toHtmlEscaped()) {}
    PageValue(QStringView data) : PageValue(data.toString()) {}
    PageValue(int number) : html(QString::number(number)) {}

    static PageValue markup(const QString &html) {
        PageValue value(0);
        value.html = html;
        return value;
    }

    const QString &asHtml() const { return html; }

private:
    QString html;
};

using PageValues = std::vector<std::pair<QStringView, PageValue>>;

// The HTML of a printout, data/printouts/<name>.html (foundation/page_lines.h). "{surname}" is a place for a
// value. A line "[row]" begins a part that is put in as often as it is needed; the page itself stands before
// the first.
//
//     const PageParts page(u"mileage");
//     QString rows;
//     for (const Journey &journey : journeys)
//         rows += page.fill(u"row", {{u"day", journey.day}});
//     page.fill({}, {{u"rows", PageValue::markup(rows)}});
//
// Values that many parts name, such as the shades, are given once with the page.
class PageParts {
public:
    explicit PageParts(const QString &name, const PageValues &everywhere = {});

    // Throws for an unknown part and for a place without a value.
    QString fill(QStringView part, const PageValues &values = {}) const;
    // Its parts as values for another page, each by its name. They live as long as this object.
    PageValues asValues() const;

private:
    struct Piece {
        QString text;       // of the page
        QString place = {}; // whose value follows
    };
    struct Part {
        QString name;
        std::vector<Piece> pieces = {};
    };
    std::vector<Part> parts;
    PageValues everywhere;
};
