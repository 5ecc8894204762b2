#pragma once

#include <QString>

#include <algorithm>
#include <concepts>
#include <initializer_list>
#include <span>
#include <string_view>
#include <vector>

// Every database table and every module's list of table components, written once as data. The fields of a
// component, CREATE TABLE, the script of a new company database and the tests' databases all come from it.
//
// A new table: write it into a file in src/<folder>/tables/ (or a new file there; nothing else lists it).
//
//     namespace tables {
//     constexpr Table leaveCard = {
//         .name = u"KART_URL",
//         .columns = {
//             {.name = u"X_I_HISTORII", .type = Type::integer},
//             {.name = u"OD", .type = Type::date, .required = true, .label = u"Od"},
//             {.name = u"OPIS", .size = 50},
//             {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"wypoczynkowy", u"bezpłatny"}},
//             {.name = u"STATUS", .type = Type::smallint, .codes = {{3, u"nowy"}, {0, u"zamknięty"}}},
//         },
//     };
//     const Registration leaveTables{leaveCard, leaveLimits};
//     }
//
// A new component: add a row to src/<folder>/<module>_components.cpp, at its place in the module, as the
// order decides the handles that hosts get. Members that are left out have their usual value.
//
//     constexpr Module personnel = {
//         .name = u"PDM", .className = u"TPDM", .unit = u"PData", .position = 6,
//         .components = {
//             {.name = u"PracownikT", .table = u"PRACOWNK", .outwardName = u"PRACOWNICY"},
//             {.name = u"AdresT", .table = u"ADRES", .outwardName = u"ADRESY", .order = u"X_IPracownik",
//              .master = {.source = u"PracownikS", .column = u"X_IPracownik"},
//              .fields = {{.name = u"Bank", .lookup = u"X_IBank -> DM.LkBankT.Nazwa"}}},
//         },
//     };
//     const Registration personnelModule{personnel};
//
// tests/tables/consistency.cpp compares all rows with each other and names each one that doesn't fit.

namespace tables {

template <typename T>
using List = std::initializer_list<T>;

enum class Type : quint8 {
    string, // varchar
    wideString,
    memo, // text of any length
    wideMemo,
    smallint,
    integer,
    identity, // an integer that the server counts up: the key X_I
    boolean,
    real, // double
    currency,
    date, // the server keeps all three as datetime; they differ in what is shown and entered
    time,
    dateTime,
    bytes,
    picture, // binary data of any length
};

// A value of a code column and the text that people read and enter for it.
struct Code {
    static constexpr int byPosition = -1;
    int value = byPosition; // the place in the list, from 0
    QStringView text;

    template <size_t N>
    constexpr Code(const char16_t (&text)[N]) : text(text) {}                 // u"kobieta"
    constexpr Code(int value, QStringView text) : value(value), text(text) {} // {5, u"Okno podstawowe"}
};

// Shows a field of another component, found through a reference that this row holds:
// u"X_IBank -> LkBankT.Nazwa", in another module u"X_IBank -> DM.LkBankT.Nazwa". Where the reference names
// another column than the key: u"Kod -> KrajT[Kod].Nazwa".
struct Lookup {
    QStringView key = {}; // the field of this component that holds the reference
    QStringView component = {};
    QStringView column = u"X_I"; // the column there that the reference names
    QStringView result = {};     // the field there that is shown

    constexpr Lookup() = default;
    template <size_t N>
    consteval Lookup(const char16_t (&path)[N]) {
        const std::u16string_view text(path, N - 1);
        const size_t arrow = text.find(u" -> "), point = text.rfind(u'.'), bracket = text.find(u'[');
        const auto part = [&](size_t from, size_t to) { return QStringView(path + from, path + to); };
        key = part(0, arrow);
        component = part(arrow + 4, std::min(bracket, point));
        if (bracket < point)
            column = part(bracket + 1, point - 1);
        result = part(point + 1, N - 1);
    }
};

// Bit of a field's tag: tells which pay list has paid or taken the row, or what it has paid for it. A copy of
// the row begins without: no list has paid that.
inline constexpr int claimMark = 128;

// A column of a table, or a field that only a component has. Neighbours that are alike share a row:
// {.name = u"OD, DO", .type = Type::date}.
struct Field {
    QStringView name = {};
    Type type = Type::string;      // a lookup without type and size takes those of the field it shows
    int size = 0;                  // characters of a string (0 means 20), bytes of Type::bytes
    bool required = false;         // a row can't be posted without it; the database itself allows null
    QStringView defaultValue = {}; // T-SQL literal: NOT NULL with it. Booleans always are, with 0
    QStringView label = {};        // what people read instead of the name
    QStringView format = {};       // display format of numbers and moments
    QStringView mask = {};         // edit mask
    List<Code> codes = {};         // texts of a code column, in the order in which they are offered
    bool encrypted = false;        // stored unreadable when field encryption is on
    bool readOnly = false;
    int tag = 0; // further bits of the field's tag that its users test
    // Stands for so many fields, numbered from 1 at the "#" of the name: u"X_ISkl##" gives X_ISkl01, X_ISkl02
    // and so on. A "#" in the key of its lookup takes the same number.
    int count = 0;

    // Only in the rows of a component, one of them:
    bool calculated = false; // the module's handler computes it
    QStringView origin = {}; // SQL expression that the server computes
    Lookup lookup = {};
};

// Characters of a string, bytes of a binary column; 0 for the other types.
constexpr int sizeOf(const Field &field) {
    const bool text = field.type == Type::string || field.type == Type::wideString;
    return field.size == 0 && text ? 20 : field.size;
}

// The fields of a list one by one.
std::vector<Field> writtenOut(List<Field> fields);

struct Index {
    QStringView name = {};
    QStringView columns = {}; // separated by ";"
    bool unique = false;
    QStringView include = {}; // further columns that the index carries, so that it answers without the table
};

struct Value {
    QStringView column = {};
    QStringView literal = {}; // T-SQL: u"'Główny'", u"1"
};

enum class Database : quint8 {
    company, // one for each firm (_dane_N)
    common,  // _bin
    either,  // common, but a firm that keeps its own definitions has a copy in its company database
};

struct Table {
    QStringView name = {};
    bool hasKey = true; // X_I, the primary key
    Database database = Database::company;
    List<Field> columns = {}; // the key first, which is listed only where the server doesn't count it up
    List<Index> indexes = {};
    bool stamps = true; // has X_F6, X_F7, X_F6DataCzas, X_F7DataCzas (who changed, who created): never listed
    List<List<Value>> firstRows = {}; // rows that the system takes for granted
};

std::vector<Field> columnsOf(const Table &table); // one by one, with the key

// A detail shows the rows whose column equals the field of the master's current row.
struct Master {
    QStringView source = {}; // data source of the master: u"FirmS", in another module u"PDM.ZatrS"
    QStringView field = u"X_I";
    QStringView column = {}; // of this component's table
    bool custom = false; // linked through its own parameter instead of the data source (_CustomMasterDetail)
    // A detail with a scroll or data-change handler is read at every move of the master, not at the first
    // look; unless its handlers only tell windows, act during an edit, or move the components in `steers`.
    bool handlersWait = false;
    List<QStringView> steers = {};
};

// One RADOTable of a module. Its database is that of its table.
struct Component {
    QStringView name = {};
    QStringView table = {};       // empty: the module's code gives it a table or an SQL text
    QStringView outwardName = {}; // by which hosts open it and rights name it
    QStringView details = {};     // description for people (_Details)
    QStringView source = {};      // name of its data source, where that isn't XS for XT
    QStringView order = {};       // fields separated by ";", each may be followed by " DESC"
    Master master = {};
    QStringView filter = {}; // fixed condition (PFilter); may hold parameters: u"[X_I_KARTY]=:IKarty"
    QStringView sql = {};    // own SQL text of a component without table

    QStringView like = {};    // component of this module whose columns and fields it takes over
    QStringView columns = {}; // only these of the table, u"X_I, Nazwa"; none given: all
    List<Field> fields = {};  // further fields; one with a column's name takes the column's place

    bool readOnly = false;
    bool refresh = true;       // _RefreshEnabled
    bool autoTransact = false; // _AutoTransact
    bool batch = false;        // batch-optimistic locking
    bool confirmDelete = false;
    bool confirmPost = false;
    bool confirmEdit = false;
    bool confirmCancel = false;
    bool autoCalcFields = true;
    bool lineNumbers = true;       // has the running number Lp; Lk… and Tmp… never have
    QStringView secondaryKey = {}; // SecondaryIdeField; without X_I also the PrimaryKeyField
    int timeOut = 60;              // seconds
};

struct MemoryTable {
    QStringView name = {};
    List<Field> fields = {};
};

struct Query {
    QStringView name = {};
    QStringView sql = {}; // empty: its users set it
    List<Field> parameters = {};
    Database database = Database::company;
    bool readOnly = false;
    int timeOut = 60;
};

struct Module {
    QStringView name = {};      // the global instance, u"PDM"; other modules' rows write u"PDM.ZatrS"
    QStringView className = {}; // u"TPDM"
    QStringView unit = {};      // u"PData": by which hosts create it
    int position = 0; // place in the order of creation; 0 when the start of the library does not create it
    QStringView base = {}; // module whose lists come first; a component of the same name replaces the base's
    List<Component> components = {};
    List<MemoryTable> memoryTables = {};
    List<Query> queries = {};
};

// Makes tables or a module known when the program is loaded. One object per file, at namespace scope.
class Registration {
public:
    template <std::same_as<Table>... More>
    explicit Registration(const Table &table, const More &...more) {
        add(table);
        (add(more), ...);
    }
    explicit Registration(std::span<const Table> tables) { std::ranges::for_each(tables, add); }
    explicit Registration(const Module &module);

private:
    static void add(const Table &table);
};

inline bool sameName(QStringView a, QStringView b) {
    return a.size() == b.size() && a.compare(b, Qt::CaseInsensitive) == 0;
}

// Names are found in any letter case; nullptr when there is none.
const Table *findTable(QStringView name);
const Module *findModule(QStringView name); // by instance, class or unit

std::vector<const Table *> allTables();   // by name
std::vector<const Module *> allModules(); // in the order of creation, bases first

} // namespace tables
