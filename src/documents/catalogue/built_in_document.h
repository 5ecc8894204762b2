#pragma once

#include "documents/catalogue/document_forms.h"
#include "documents/engine/rml.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <functional>

class BuiltInDocument;
class RADOTable;

// Whether the firm wants the number on papers. A document that declares the tag gets its value without more.
inline constexpr QStringView printPesel = u"#PrintPesel#";

// What a built-in document adds to its form: tags of its own, their values and a body. Each document's file
// registers one:
//
//     const DocumentContent::Registration questionnaire{{
//         .document = 25,
//         .tags = {{u"#DataUrodzenia#", u"Data urodzenia"}},
//         .fill = [](BuiltInDocument &document) { document.set(u"#DataUrodzenia#", …); },
//     }};
//
// The body is the file data/templates/0025.html (template_body.h).
struct DocumentContent {
    struct Tag {
        QStringView name, description = {};
    };
    using Step = void (*)(BuiltInDocument &document);

    int document;
    std::vector<Tag> tags = {}; // beside the title of the page, that of the document, and the date
    Step prepare = nullptr;     // before the common values are taken: puts the tables on the rows to print
    Step fill = nullptr;        // the document's own values
    // For one that must hold tables as it needs them while all values are taken.
    void (*around)(const std::function<void()> &setValues) = nullptr;
    QStringList (*body)() = nullptr; // for one that is generated
    int sameBodyAs = 0;              // for one that differs in its values alone

    struct Registration {
        explicit Registration(DocumentContent content);
    };
    static const DocumentContent *of(int document); // none for a document that isn't built yet
};

class BuiltInDocument final : public TRML {
public:
    BuiltInDocument(const DocumentForm &form, const DocumentContent &content);

    void AddBody() override;
    void DeclareTags() override;
    bool sortsTags() const override { return !form.tagsAsDeclared; }
    void SetTagsValues() override;

    // An empty value keeps the height of its cell, except where the document wants none.
    void set(QStringView tag, const TagText &value, const QString &whenEmpty = emptyCell) {
        SetTagValue(tag.toString(), value, whenEmpty);
    }
    void setDate(QStringView tag, TDateTime date); // nothing for none
    void setAmount(QStringView tag, Money amount); // "1 234,56"
    void setMark(QStringView tag, bool isMarked);  // a box with or without a cross
    void setFlag(QStringView tag, bool holds);     // "Tak" or "Nie", by which templates show a part or not

private:
    void setValues();

    const DocumentForm &form;
    const DocumentContent &content;
};

// A contract is printed with the data of whoever concluded it, also when events are off and it didn't follow
// the employees.
void goToEmployeeOf(RADOTable &contract);

void openPersonalData(BuiltInDocument &); // for DocumentContent::prepare

// For DocumentContent::around: a paper about the current employee, also while a host has detached his
// details.
void withDetailsOfEmployee(const std::function<void()> &setValues);

// Takes all values with the tables on the employment and its employee, for DocumentContent::around. No table
// moves that is there already, as a move would store what a host is editing. False when there is no such
// employment.
bool atEmployment(int employment, const std::function<void()> &setValues);

// Pay is printed with the data of whoever was paid, to whom choosing a position moves no table.
void goToEmployeeOfPosition(const std::function<void()> &setValues);
