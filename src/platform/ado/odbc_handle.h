#pragma once

#include "platform/system/exception.h"

#include <optional>

#include <sql.h>
#include <sqlext.h>

namespace ado {

// An environment, a connection or a statement of ODBC. Texts pass through it as UTF-8.
class OdbcHandle {
public:
    explicit OdbcHandle(SQLSMALLINT kind, SQLHANDLE parent = SQL_NULL_HANDLE);
    ~OdbcHandle() { SQLFreeHandle(kind, handle); }
    OdbcHandle(const OdbcHandle &) = delete;

    operator SQLHANDLE() const { return handle; }

    // What went wrong in the call that answered so, in the server's words where it has spoken.
    std::optional<DatabaseError> errorOf(SQLRETURN answer) const;
    void check(SQLRETURN answer) const;

private:
    SQLSMALLINT kind;
    SQLHANDLE handle = SQL_NULL_HANDLE;
};

// ODBC takes what it only reads without const, and a number where a pointer stands.
inline SQLCHAR *odbcText(const QByteArray &text) {
    return reinterpret_cast<SQLCHAR *>(const_cast<char *>(text.constData()));
}
inline SQLPOINTER odbcNumber(int number) { return reinterpret_cast<SQLPOINTER>(intptr_t(number)); }

} // namespace ado
