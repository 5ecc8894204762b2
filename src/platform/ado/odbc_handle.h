#pragma once

#include "platform/system/exception.h"

#include <optional>

#include <sql.h>
#include <sqlext.h>
#include <sqlucode.h>

namespace ado {

// An environment, a connection or a statement of ODBC. Statements and names pass as UTF-16, because the
// narrow functions go by the locale.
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

// How the texts among the values travel. FreeTDS is told to use UTF-8; other drivers would go by the locale.
enum class OdbcText : quint8 { Utf8, Utf16 };

// ODBC takes what it only reads without const, and a number where a pointer stands.
inline SQLWCHAR *odbcText(const QString &text) { return const_cast<SQLWCHAR *>(text.utf16()); }
inline SQLPOINTER odbcNumber(int number) { return reinterpret_cast<SQLPOINTER>(intptr_t(number)); }

inline QString fromOdbcText(const SQLWCHAR *text) {
    return QString::fromUtf16(reinterpret_cast<const char16_t *>(text));
}

} // namespace ado
