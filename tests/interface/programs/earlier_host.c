/* A program of the earlier product line, which knows its own library by the public header alone. It runs in
 * the process of a host of the current edition, whose functions have the same names: so it asks the library
 * that it has loaded for each of them.
 */
#include <dadeve.h>

#include <dlfcn.h>
#include <stddef.h>

#define CALL(name) ((__typeof__(&name))dlsym(library, #name))

static void *library;

/* At work as EWA? */
int earlier_begin(const char *file, const char *folder) {
    library = dlopen(file, RTLD_NOW);
    return library && CALL(ConnectBin)(folder) && CALL(LoginUser)("EWA", "abc") && CALL(ConnectDaneX)(1);
}

void earlier_end(void) {
    CALL(ApiFinalize)();
    dlclose(library);
}

void *earlier_function(const char *name) { return dlsym(library, name); }

/* Gives the first bank a Polish name and a code with a letter that code page 1250 lacks. */
int earlier_change(char *reason, dadeve_char *name) {
    const int32_t banks = CALL(OpenTable)("BANKI", 0);
    const int done = CALL(TableEdit)(banks) &&
                     CALL(SetTableFieldAsString)(banks, "Nazwa", "\xAF\xF3\xB3\xE6") &&
                     CALL(SetTableFieldAsStringW)(banks, u"Swift", u"Ωmega") && CALL(TablePost)(banks);
    CALL(GetLastError)(reason);
    CALL(GetTableFieldAsStringW)(banks, u"Nazwa", name);
    return done;
}

void earlier_print(const dadeve_char *path, char *reason) {
    CALL(GetKartaPracy)(2024, 1, NULL);
    CALL(GetKartaECPW)(path);
    CALL(GetLastError)(reason);
}
