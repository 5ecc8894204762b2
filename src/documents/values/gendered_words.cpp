/*
 * Holds the word pairs that depend on whether a person is a man or a woman, and makes their tags.
 * Both lists are views of one constant table, so they stay valid while the program runs.
 */
#include "documents/values/gendered_words.h"

#include "documents/shared_tags.h"

namespace {

// The forms of address come first.
constexpr GenderedWord words[] = {
    {u"Pan/Pani"},
    {u"Pana/Pani"},
    {u"Panu/Pani"},
    {u"Pana/Panią"},
    {u"Panem/Panią"},
    {u"zwanym/zwaną", u"zwanym"},
    {u"zamieszkały/zamieszkała"},
    {u"zamieszkałym/zamieszkałą"},
    {u"zamieszkałego/zamieszkałą"},
    {u"legitymującym/legitymującą"},
    {u"legitymujący/legitymująca"},
    {u"zatrudniony/zatrudniona"},
    {u"zatrudnionym/zatrudnioną"},
    {u"korzystał/korzystała"},
    {u"był/była"},
    {u"pracownik/pracownica"},
    {u"otrzymał/otrzymała"},
    {u"wykonywał/wykonywała"},
    {u"zdolny/zdolna"},
    {u"posiadający/posiadająca"},
    {u"urodzonego/urodzoną"},
    {u"który/która"},
    {u"urodzony/urodzona"},
    {u"urodzonym/urodzoną"},
    {u"zatrudnionego/zatrudnioną"},
    {u"podejmującego/podejmującą"},
    {u"podpisany/podpisana"},
    {u"świadomy/świadoma"},
};
// Representatives get this many words from the front, so a form of address added there must raise
// the count.
constexpr size_t formsOfAddress = 5;

} // namespace

// Name and forms differ for zwanym/zwaną alone: its tag bears the first word, yet a woman still
// gets the second.
QString GenderedWord::tag(ctOps mode) const { return commonTagName(mode, name.toString()); }

std::span<const GenderedWord> employeeWords() { return words; }
std::span<const GenderedWord> representativeWords() { return std::span(words).first(formsOfAddress); }
