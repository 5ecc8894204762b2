#pragma once

#include <QStringList>

#include <vector>

// The form that all questionnaires share: numbered sections, written once with tags to be filled in and once
// with room for handwriting.
struct QuestionnaireEntry {
    QStringView label;
    QString tag;         // without the "#" at both ends
    bool isHigh = false; // more room for handwriting
    bool isWide = false; // has its row for itself
};

struct QuestionnaireSection {
    QStringView heading;
    int pairs; // label and value, side by side
    std::vector<QuestionnaireEntry> entries;
    int rowHeight = 30; // by hand
};
QuestionnaireSection educationSection();
QuestionnaireSection personToNotifySection();

// "Z" for the residence, as the labels of its columns begin.
std::vector<QuestionnaireEntry> addressEntries(QStringView kind);

// Lines that repeat for each record of a category.
struct QuestionnaireRegister {
    QStringView category;
    struct Column {
        QStringView heading;
        QString tag;
        int width;
    };
    std::vector<Column> columns;
};
QuestionnaireRegister earlierWorkRegister();
QuestionnaireRegister familyRegister(bool isFilled); // by hand with the family's benefits

class QuestionnaireForm {
public:
    explicit QuestionnaireForm(bool isFilled) : isFilled(isFilled) {}

    const bool isFilled;

    void add(const QString &line) { body += line; }
    void addTitle(const QString &title);
    void openTable() { add(QStringLiteral("<table width=100% border=0 cellspacing=0 cellpadding=1>")); }
    void closeTable() { add(QStringLiteral("</table>")); }
    // What stands between them leaves room for the photo, if there is one; a form for handwriting has none.
    void openBesidePhoto();
    void closeBesidePhoto();

    // Sections count on from 1, unless a tag has the number.
    void openSection(QStringView heading, int columns, QStringView counter = {});
    void closeSection();
    void addSection(const QuestionnaireSection &section, QStringView counter = {});
    void addRegister(QStringView heading, const QuestionnaireRegister &records, int emptyRows,
                     QStringView counter = {});
    void addRows(const QuestionnaireRegister &records, int emptyRows); // of a section that is open
    void addSignature();

    QString value(const QString &tag) const;
    QStringList lines() const { return body; }

private:
    void addEntries(const QuestionnaireSection &section);

    QStringList body;
    int number = 0;
};
