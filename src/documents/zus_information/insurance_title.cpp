#include "documents/zus_information/insurance_title.h"

#include "main/data_file.h"

#include <QHash>

#include <span>

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype titleLength = 4;

constexpr QStringView KodyPrawaDoEmerytury[] = {
    u"osoba, która nie ma ustalonego prawa do emerytury lub renty",
    u"osoba, która ma ustalone prawo do emerytury",
    u"osoba, która ma ustalone prawo do renty",
};
constexpr QStringView KodyNiepelnosprawnosci[] = {
    u"osoba nieposiadająca orzeczenia o niepełnosprawności lub osoba, która posiada orzeczenie i nie "
    u"przedłożyła go płatnikowi składek",
    u"osoba, która przedłożyła płatnikowi składek orzeczenie o lekkim stopniu niepełnosprawności",
    u"osoba, która przedłożyła płatnikowi składek orzeczenie o umiarkowanym stopniu niepełnosprawności",
    u"osoba, która przedłożyła płatnikowi składek orzeczenie o znacznym stopniu niepełnosprawności",
    u"osoba, która przedłożyła płatnikowi orzeczenie o niepełnosprawności wydawane osobom do 16. roku życia",
};

QString byDigit(std::span<const QStringView> texts, QChar digit) {
    const int place = digit.digitValue();
    return place >= 0 && place < int(texts.size()) ? texts[size_t(place)].toString() : QString();
}

QString titleText(const QString &title) {
    static const QHash<QString, QString> KodyTytuluUbezpieczenia = [] {
        QHash<QString, QString> texts;
        for (const QStringList &row : rowsOfDataFile(u"zus_titles.tsv"_s))
            texts.insert(row[0], row[1]);
        return texts;
    }();
    return KodyTytuluUbezpieczenia.value(title);
}

// Some titles end with a comma already.
QString joined(const QString &text, const QString &next) {
    return text + (text.endsWith(u',') || text.endsWith(u'.') ? u" "_s : u", "_s) + next;
}

} // namespace

QString RMUAOpisPrawaDoEmerytury(QChar Cyfra) { return byDigit(KodyPrawaDoEmerytury, Cyfra); }
QString RMUAOpisNiepelnosprawnosci(QChar Cyfra) { return byDigit(KodyNiepelnosprawnosci, Cyfra); }

QString RMUARozkodujTytul(const QString &Kod) {
    QString text = titleText(Kod.first(std::min(Kod.size(), titleLength)));
    if (text.isEmpty())
        return text;
    if (Kod.size() > titleLength)
        text = joined(text, RMUAOpisPrawaDoEmerytury(Kod[titleLength]));
    if (Kod.size() > titleLength + 1)
        text = joined(text, RMUAOpisNiepelnosprawnosci(Kod[titleLength + 1]));
    return text;
}
