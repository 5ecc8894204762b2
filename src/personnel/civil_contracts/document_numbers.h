#pragma once

#include "platform/dataset/dataset.h"
#include "platform/system/date_time.h"

#include <QString>

class RADOTable;

// How the documents of one table are numbered: each register has its own series in each year, or month.
struct NumberedDocuments {
    RADOTable &table;
    QStringView registers; // the table of their registers
    QStringView day;       // the column that decides on the year
    QStringView text;      // the column with the number as people read it
    QString employee;      // joins the documents (A) with their employees (B)
};

class DocumentNumbers {
public:
    explicit DocumentNumbers(NumberedDocuments documents) : documents(std::move(documents)) {}

    // Gives the document being edited its register's layout and, unless it stays in its series, the next
    // number.
    void FirstAndLastNr();
    void writeAsText() const; // after a change of the number

    void rememberNumber();     // before an edit
    void replaceTakenNumber(); // before a post: by the first free one, with an information

private:
    struct Series;
    bool staysInSeries(const Series &series) const;

    NumberedDocuments documents;
    struct {
        int FreedRok = 0, month = 0, FreedRejestr = 0, FreedNr = 0;
        bool hasLeft = false; // the series: the document gets this number again if it comes back
    } beforeEdit;
};
