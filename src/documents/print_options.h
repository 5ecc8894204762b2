#pragma once

#include "platform/system/date_time.h"
#include "platform/system/variant.h"

#include <QStringList>

#include <span>
#include <variant>

// What a host chooses for the documents that ask for more than a row: settings of the user in the section
// "Zaświadczenie". A list is one text of lines.
//
// Each such document has a record of its options, at the values that hold when nobody chose any, and a table:
//
//     struct InvoiceOptions { QString mainFaktNumer; int mainFaktSposobZaplaty = 0; };
//     constexpr PrintOption<InvoiceOptions> options[] = {
//         {u"mainFaktNumer", &InvoiceOptions::mainFaktNumer}, … };
//     const InvoiceOptions chosen = chosenOptions<InvoiceOptions>(options);
template <typename Record>
struct PrintOption {
    QStringView name;
    std::variant<int Record::*, bool Record::*, TDateTime Record::*, QString Record::*, QStringList Record::*>
        field;
};

// The program's own choice, which goes before the user's setting. Null takes it back.
void setPrintOption(const QString &name, const Variant &value);
// For an option that serves one print only: neither the program's choice nor the setting stays.
void clearPrintOption(const QString &name);

void readPrintOption(QStringView name, int &value);
void readPrintOption(QStringView name, bool &value);
void readPrintOption(QStringView name, TDateTime &value);
void readPrintOption(QStringView name, QString &value);
void readPrintOption(QStringView name, QStringList &value);

// What wasn't chosen stays as it was.
template <typename Record>
void readPrintOptions(Record &record, std::type_identity_t<std::span<const PrintOption<Record>>> options) {
    for (const auto &[name, field] : options)
        std::visit([&](auto member) { readPrintOption(name, record.*member); }, field);
}

template <typename Record>
Record chosenOptions(std::type_identity_t<std::span<const PrintOption<Record>>> options) {
    Record record;
    readPrintOptions(record, options);
    return record;
}
