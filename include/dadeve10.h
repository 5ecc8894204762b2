/* DADEve10: payroll, HR and work time for a host program. Plain C; every type has a fixed size.
 *
 * The order of work: ConnectBin, LoginUser, ConnectDaneX, tables and fields, ApiFinalize. The library has one
 * session for each process and no locks: call it from one thread at a time.
 *
 * No exception leaves a function. One that fails gives the answer named after "failure:" and leaves its
 * reason, in Polish, for GetLastError. Functions marked [clears] forget an older reason when they begin;
 * after the others it may still be there.
 *
 * Texts are zero-terminated UTF-16; a null pointer reads as the empty text. A text result is copied whole
 * into the caller's buffer, which must be large enough for it; with a null buffer it is dropped.
 */
#ifndef DADEVE10_H
#define DADEVE10_H

#include <stdint.h>

#ifdef __cplusplus
typedef char16_t dadeve_char;
#else
typedef uint16_t dadeve_char; /* what u"..." is made of */
#endif
typedef int32_t dadeve_flag; /* only the low byte of an argument counts; a result is 0 or 1 */
typedef double dadeve_date;  /* days since 30 December 1899; the fraction is the time of day */

#ifdef __GNUC__
#define DADEVE_API __attribute__((visibility("default")))
#else
#define DADEVE_API
#endif

#ifdef __cplusplus
extern "C" {
#endif

/* --- The library --- */

/* Hands out the reason of the last failure and forgets it; 0 and an empty text when there is none. */
DADEVE_API dadeve_flag GetLastError(dadeve_char *Value);
/* The same for the last information that a rule gave. */
DADEVE_API dadeve_flag GetLastInfo(dadeve_char *Value);
/* Creates the data modules, once until ApiFinalize; connecting does it too. Failure: only the reason. */
DADEVE_API void ApiInitialize(void);
/* Commits, logs off, closes and frees everything; also runs at exit and unload. Failure: only the reason. */
DADEVE_API void ApiFinalize(void);
/* Starts an empty trace file "dadevedbg.txt" beside the host program. Failure: only the reason. */
DADEVE_API void SetDebug(void);

/* --- Data modules --- */

/* --- Connecting --- */

/* Connects the common database by "Dididiz.ini" in IniPath (empty: the host's folder). [clears] Failure: 0.
 */
DADEVE_API dadeve_flag ConnectBin(const dadeve_char *IniPath);
/* Connects the database of the firm with that number and reads its options. [clears] Failure: 0. */
DADEVE_API dadeve_flag ConnectDaneX(int32_t FirmIde);

/* --- Logging in --- */

/* Logs in by password or through the directory and gives the user's number. [clears] Failure: 0. */
DADEVE_API int32_t LoginUser(const dadeve_char *UserName, const dadeve_char *UserPassword);

/* --- Opening tables and queries --- */

/* --- Moving, searching and editing --- */

/* --- Fields --- */

/* --- Settings --- */

/* --- Background jobs --- */

/* --- Messages, texts and version --- */

#ifdef __cplusplus
}
#endif

#endif
