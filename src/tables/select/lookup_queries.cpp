/*
 * Keeps a fixed set of queries open on the common connection and runs them again with new values.
 * The definitions tie each SQL text to the global pointer that holds its query: preparing fills
 * the pointer, freeing empties it. A query must have been prepared before askLookupQuery gets it,
 * because its parameters come from the text set there.
 */
#include "tables/select/lookup_queries.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"

#include <utility>

using namespace MainVar;

namespace {

struct Definition {
    TADOQuery **global;
    QStringView sql;
};

// In the order of LookupQuery.
constexpr Definition definitions[] = {
    {&mainLQR, u"SELECT [X_LASTREF] FROM REFS WITH (NOLOCK) "
               u"WHERE ([X_TABLENAME]=:TableName) AND ([X_FIRMIDE]=:FirmaIde) "},
    {&mainLQV, u"SELECT [VER_MAJOR], [VER_MINOR], [VER_COMPILE], [VER_DATE] FROM VERS WITH (NOLOCK) "
               u"WHERE ([X_TABLENAME]=:Name) AND ([X_FIRMIDE]=:FirmaIde) "},
    {&mainLQW, u"SELECT A.[TABLENAME] FROM TBRIGHTS A, RIGHTS B WHERE A.[X_I_WZOR]=B.[X_I] "
               u"AND B.[X_I]=:UserRights AND A.[W]<>0 AND A.[TABLENAME]=:OutTableName"},
    {&mainLQH, u"SELECT [X_I] FROM HIGHLIGHTS WITH (NOLOCK) WHERE ([X_TABLENAME]=:TableName) "
               u"AND ([X_FIRMIDE]=:FirmaIde) AND ([X_USERIDE]=:UserIde) AND ([X_IREC]=:IRec)"},
    {&mainLQC,
     u"select [STRINGS],[VALUES] from COMBOINIT WHERE [TABLENAME]=:TableName AND [FIELDNAME]=:FieldName"},
};

// A query that exists is kept, so pointers to it stay valid; it gets the connection and the text
// anew and is opened. The owner counts only when the query is made here.
void prepare(const Definition &definition, TComponent *owner) {
    TADOQuery *&query = *definition.global;
    if (!query) {
        query = new TADOQuery(owner);
        query->AutoCalcFields = false;
        query->LockType = TLockType::ReadOnly;
        query->DisableControls();
    }
    query->SetConnection(mainBinConnection);
    query->SetSQL(definition.sql.toString());
    query->Open();
}

} // namespace

void prepareLookupQuery(LookupQuery which, TComponent *owner) { prepare(definitions[int(which)], owner); }

void prepareLookupQueries(TComponent *owner) {
    for (const Definition &definition : definitions)
        prepare(definition, owner);
}

void freeLookupQueries() {
    // The global is already null when the query is destroyed, so it never points to a deleted
    // object. For a query that was not made, the delete does nothing.
    for (const Definition &definition : definitions)
        delete std::exchange(*definition.global, nullptr);
}

bool askLookupQuery(TADOQuery &query, std::initializer_list<Variant> values) {
    int position = 0;
    // Values are matched by position, not by name: mainLQR takes TableName first, then FirmaIde.
    // With fewer values than parameters, the later ones would keep what the previous call gave
    // them.
    for (const Variant &value : values)
        query.Parameters[position++].Value = value;
    query.Active() ? query.Requery() : query.Open();
    return !query.IsEmpty();
}
