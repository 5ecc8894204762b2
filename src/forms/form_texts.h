#pragma once

#include <QString>

#include <map>
#include <memory>

class TXForm;
class TfrmXWait;

// The texts of a form in the language of the interface, as that language's table has them.
class FormTexts {
public:
    explicit FormTexts(const TXForm &form); // reads them with one statement
    ~FormTexts();

    struct Text {
        QString origin, native;
        bool isKept = false; // in Polish
    };

    const Text *find(const QString &component) const;
    // Adds a text that the table lacks, and has it translated where the user wants that.
    void SaveLangControl(const QString &component, const QString &text);

private:
    QString keyOf(const QString &component) const;
    QString translation(const QString &text); // empty without one
    bool mayTranslate() const;

    const QString form, table;
    std::map<QString, Text> texts; // by the key in small letters, as servers compare them
    bool hasFailed = false;        // the service doesn't answer: it is not asked for each further text
    std::unique_ptr<TfrmXWait> waiting;
};
