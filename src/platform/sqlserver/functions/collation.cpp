#include "platform/sqlserver/functions/collation.h"

#include "platform/sqlserver/errors.h"

#include <sqlite3.h>

#include <algorithm>
#include <array>
#include <string_view>

namespace sqlserver {

namespace {

// Indexes in stored files are sorted by these weights: change one, and rows silently can't be found. That is
// also why no library's tables are asked, which change with its version.
constexpr std::u16string_view smallLetters =
    u"aáàâäãåăæąbcçčćdďđeéèêëěęfghiíìîïjklĺľłmnňñńoòôöõőøópqrŕřsšşßśtťţuúùûüůűvwxyýÿzžźż"
    u"абвгґдеёєжзиіїйклмнопрстуўфхцчшщъыьэюя";
constexpr std::u16string_view capitalLetters =
    u"AÁÀÂÄÃÅĂÆĄBCÇČĆDĎĐEÉÈÊËĚĘFGHIÍÌÎÏJKLĹĽŁMNŇÑŃOÒÔÖÕŐØÓPQRŔŘSŠŞßŚTŤŢUÚÙÛÜŮŰVWXYÝŸZŽŹŻ"
    u"АБВГҐДЕЁЄЖЗИІЇЙКЛМНОПРСТУЎФХЦЧШЩЪЫЬЭЮЯ";
static_assert(smallLetters.size() == capitalLetters.size());

constexpr char32_t firstLatinLetterWithMark = 0xC0;
constexpr quint32 firstDigit = firstLatinLetterWithMark; // signs weigh their own number
constexpr quint32 firstLetter = firstDigit + 10;
constexpr quint32 firstOther = firstLetter + smallLetters.size(); // all else follows, by its number

constexpr auto weights = [] {
    std::array<quint16, std::ranges::max(smallLetters) + 1> table{};
    for (char32_t c = 0; c < table.size(); ++c)
        table[c] = quint16(c < firstLatinLetterWithMark ? c : firstOther + c);
    for (int digit = 0; digit < 10; ++digit)
        table[u'0' + digit] = quint16(firstDigit + digit);
    for (size_t i = 0; i < smallLetters.size(); ++i)
        table[smallLetters[i]] = table[capitalLetters[i]] = quint16(firstLetter + i);
    return table;
}();

// Takes the first character off a text that is not empty. Broken UTF-8 still gives the same numbers each
// time.
char32_t takeCharacter(const quint8 *&at, const quint8 *end) {
    char32_t character = *at++;
    if (character < 0xC0)
        return character;
    int following = character < 0xE0 ? 1 : character < 0xF0 ? 2 : 3;
    character &= 0x3F >> following;
    for (; following > 0 && at != end; --following)
        character = character << 6 | (*at++ & 0x3F);
    return character;
}

const quint8 *endWithoutBlanks(const quint8 *begin, int size) {
    while (size > 0 && begin[size - 1] == ' ')
        --size;
    return begin + size;
}

int collate(void *, int sizeA, const void *textA, int sizeB, const void *textB) {
    const auto *a = static_cast<const quint8 *>(textA), *b = static_cast<const quint8 *>(textB);
    const quint8 *endA = endWithoutBlanks(a, sizeA), *endB = endWithoutBlanks(b, sizeB);
    while (a != endA && b != endB) {
        if (*a == *b && *a < 0x80) {
            ++a, ++b;
            continue;
        }
        const quint32 weightA = weightOf(takeCharacter(a, endA)), weightB = weightOf(takeCharacter(b, endB));
        if (weightA != weightB)
            return weightA < weightB ? -1 : 1;
    }
    return (a != endA) - (b != endB);
}

} // namespace

quint32 weightOf(char32_t character) {
    return character < weights.size() ? weights[character] : firstOther + character;
}

int compareTexts(QByteArrayView a, QByteArrayView b) {
    return collate(nullptr, int(a.size()), a.data(), int(b.size()), b.data());
}

void registerCollation(sqlite3 *connection) {
    if (sqlite3_create_collation(connection, "PL", SQLITE_UTF8, nullptr, collate) != SQLITE_OK)
        throwPacked(sqlite3_errmsg(connection));
}

} // namespace sqlserver
