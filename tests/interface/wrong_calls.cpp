#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

// An export with a handle, a name where it takes one, and nulls for all else.
struct Call {
    QString name;
    std::function<double(int, const dadeve_char *)> run;
    double onFailure = 0;
};

template <typename Result, typename... Rest>
Call call(const char *name, Result (*function)(int32_t, Rest...), double onFailure = 0) {
    const auto run = [=](int handle, const dadeve_char *text) -> double {
        [[maybe_unused]] const auto argument = [&]<typename Type>() -> Type {
            if constexpr (std::is_same_v<Type, const dadeve_char *>)
                return std::exchange(text, nullptr);
            else
                return {};
        };
        const std::tuple<int32_t, Rest...> arguments{handle, argument.template operator()<Rest>()...};
        if constexpr (std::is_void_v<Result>)
            return std::apply(function, arguments), 0;
        else if constexpr (std::is_pointer_v<Result>)
            return std::apply(function, arguments) != nullptr;
        else
            return std::apply(function, arguments);
    };
    return {QString::fromLatin1(name), run, onFailure};
}
#define CALL(function, ...) call(#function, function __VA_OPT__(, ) __VA_ARGS__)

const Call onTables[] = {
    CALL(SetTableLFormHandle),
    CALL(GetTableSQL),
    CALL(GetTableName),
    CALL(GetTableDBName),
    CALL(GetTableStruct),
    CALL(GetTableFields),
    CALL(GetTableField),
    CALL(GetTableDataSet),
    CALL(TableNext),
    CALL(TablePrior),
    CALL(TableFirst),
    CALL(TableLast),
    CALL(TableBOF, 1),
    CALL(TableEOF, 1),
    CALL(TableRecordCount, -1),
    CALL(TableRecNo, -1),
    CALL(TableState, -1),
    CALL(TableFilter),
    CALL(TableParseUserObject),
    CALL(TableSetParam),
    CALL(SetTableParam),
    CALL(TableCheckRef),
    CALL(TableRequery),
    CALL(TableRefresh),
    CALL(TableSelectedRecord),
    CALL(TableSelectRecord),
    CALL(TableUnselectRecord),
    CALL(TableCanInsert),
    CALL(TableCanEdit),
    CALL(TableCanDelete),
    CALL(TableSaveRecord),
    CALL(TableSetFromBufInsert),
    CALL(TableInsert),
    CALL(TablePost),
    CALL(TableEdit),
    CALL(TableCancel),
    CALL(TableDelete),
    CALL(TableDisableEvents),
    CALL(TableDisableUserActions),
    CALL(TableDisableMasterDetail),
    CALL(TableDoUserActions),
    CALL(CheckTableUserActions, -1),
    CALL(TableAkcjeClick),
    CALL(GetTableFieldCount, -1),
    CALL(GetTableFieldDefs, -1),
    CALL(GetTableFieldName),
    CALL(TableClose),
};
const Call withKeys[] = {CALL(TableLocate), CALL(TableOrder)};
const Call onFields[] = {
    CALL(GetTableFieldType, -1),
    CALL(GetTableFieldSize, -1),
    CALL(GetTableFieldStrings),
    CALL(GetTableFieldValues),
    CALL(SetTableFieldStrings),
    CALL(GetTableFieldAsString),
    call("GetTableFieldAsString", GetTableFieldAsMemo),
    call("GetTableFieldAsString", GetTableFieldAsDecodedString),
    CALL(GetTableFieldAsInteger),
    CALL(GetTableFieldAsBoolean),
    CALL(GetTableFieldIsNull),
    CALL(GetTableFieldAsDate),
    CALL(GetTableFieldAsFloat),
    CALL(GetTableFieldAsBytes),
    CALL(GetTableFieldAsBlob),
    CALL(GetTableFieldToFile),
    CALL(SetTableFieldAsString),
    call("SetTableFieldAsString", SetTableFieldAsCodedString),
    CALL(SetTableFieldAsInteger),
    CALL(SetTableFieldAsBoolean),
    CALL(SetTableFieldClear),
    CALL(SetTableFieldAsDate),
    CALL(SetTableFieldAsFloat),
    CALL(SetTableFieldAsBytes),
    CALL(SetTableFieldAsBlob),
    CALL(SetTableFieldFromFile),
};

void expectRefusals(std::span<const Call> calls, int handle, const dadeve_char *name,
                    const QString &pattern) {
    for (const Call &each : calls) {
        EXPECT_EQ(each.run(handle, name), each.onFailure) << each.name.toStdString();
        EXPECT_EQ(lastError(), pattern.arg(each.name).arg(handle));
    }
}

void expectNoField(int handle) {
    expectRefusals(onFields, handle, u"X", u"Błędny uchwyt tabeli lub błędna nazwa pola (%1(%2,X))"_s);
    expectRefusals(onFields, handle, nullptr, u"Błędny uchwyt tabeli lub błędna nazwa pola (%1(%2,))"_s);
    expectRefusals({{CALL(GetTableFieldDispName)}}, handle, u"X",
                   u"Błędny uchwyt tabeli lub błędna nazwa pola (%1(%2))"_s);
}

void expectUnknown(int handle) {
    expectRefusals(onTables, handle, u"X", u"Błędny uchwyt tabeli (%1(%2))"_s);
    expectRefusals(withKeys, handle, u"X", u"Błędny uchwyt tabeli (%1(%2,X))"_s);
    expectNoField(handle);
    EXPECT_EQ(textOf(GetTableSQL, handle) + textIn(handle, u"X"), QString());
}

// Whatever they answer: the process must live.
void callEverything(int handle, const std::function<void()> &prepare) {
    for (const std::span<const Call> calls : {std::span<const Call>(onTables), {withKeys}, {onFields}})
        for (const Call &each : calls) {
            prepare();
            each.run(handle, u"Nazwa");
        }
}

} // namespace

TEST_F(Host, TablesAreUnknownBeforeTheStartAndAfterTheEnd) {
    const auto expectNothingOpens = [] {
        EXPECT_TRUE(refusedWith(OpenTableEx(u"BANKI", false, nullptr),
                                u"Błąd przy otwieraniu tabeli BANKI (Baza danych nie jest podłączona)"_s));
        EXPECT_TRUE(
            refusedWith(OpenQuery(nullptr, true), u"Błąd przy otwieraniu zapytania  (Brak modułu danych)"_s));
    };
    expectNothingOpens();
    expectUnknown(1);

    ApiInitialize();
    EXPECT_EQ(OpenTable(u"UŻYTKOWNICY", false), 0); // not connected, but it has its handle now
    EXPECT_EQ(OpenQuery(u"SELECT 1", true), 0);
    callEverything(1, [] {});

    ASSERT_TRUE(connect());
    EXPECT_EQ(OpenTable(u"PRACOWNICY", false), 0); // no firm
    const int banks = OpenTable(u"BANKI", false), query = OpenQuery(u"SELECT 1", true);
    ASSERT_TRUE(banks && query);
    ApiFinalize();
    expectNothingOpens();
    expectUnknown(banks);
    expectUnknown(query);
}

using WrongCalls = HostWithBanks;

TEST_F(WrongCalls, UnknownHandlesAndFieldsAreNamed) {
    for (const int handle : {0, -1, banks + 1000, 1000001})
        expectUnknown(handle);
    expectNoField(banks);
    EXPECT_EQ(GetTableField(banks, u"X"), nullptr);
    EXPECT_TRUE(GetTableField(banks, u"Nazwa") && GetTableStruct(banks) && GetTableFields(banks) &&
                GetTableDataSet(banks));
}

TEST_F(WrongCalls, ANumberThatIsNoDayIsRefused) {
    ASSERT_TRUE(TableEdit(banks));
    for (const double day : {1e300, std::numeric_limits<double>::quiet_NaN()})
        EXPECT_TRUE(
            refusedWith(SetTableFieldAsDate(banks, u"X_F7DataCzas", day), u"Invalid date and time"_s));
}

TEST_F(WrongCalls, NoStateOfATableBringsTheHostDown) {
    const int query = OpenQuery(u"SELECT X_I, Nazwa FROM BANK", true);
    const int inMemory = OpenMemTable(u"ZAWODY");
    const int empty = OpenTableEx(u"KRAJE", false, u"[X_I]<0");
    for (const int table : {banks, query, inMemory, empty}) {
        callEverything(table, [&] { TableClose(table); });
        callEverything(table, [&] { TableCancel(table), TableFirst(table), OpenMemTable(u"ZAWODY"); });
        callEverything(table, [&] {
            TableCancel(table), TableFirst(table), OpenMemTable(u"ZAWODY"), TableInsert(table);
        });
    }
    // The modules that tables rely on go first.
    for (const char16_t *module : {u"RData", u"Data"}) {
        const int calendars = OpenTable(u"KALENDARZE", false);
        EXPECT_TRUE(FreeDataModule(module));
        callEverything(calendars, [] {});
        callEverything(query, [] {});
        EXPECT_EQ(OpenTableEx(u"KALENDARZE", false, u""), 0);
    }
}
