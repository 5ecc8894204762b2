/* A host that loads the library, logs in, and never calls ApiFinalize. Its settings lie in its own folder.
 *
 *   forgetful_host LIBRARY exit|unload|fork|trace
 */
#include <dadeve10.h>

#include <dlfcn.h>
#include <stdlib.h>
#include <string.h>
#include <sys/wait.h>
#include <unistd.h>

#define CALL(name) ((__typeof__(&name))dlsym(library, #name))

static void *library;

static void begin(const char *file) {
    library = dlopen(file, RTLD_NOW);
    if (!library)
        exit(10);
    if (!CALL(ConnectBin)(NULL) || CALL(LoginUser)(u"ADMIN", u"Tajne#123") != 1 || !CALL(ConnectDaneX)(1))
        exit(11);
}

/* Registered before the library is loaded, so it runs after the library has cleaned up by itself. */
static void finalizeTooLate(void) {
    dadeve_char reason[1024];
    CALL(ApiFinalize)();
    CALL(GetLastError)(reason);
}

int main(int count, char **arguments) {
    const char *way = count == 3 ? arguments[2] : "";
    if (!strcmp(way, "exit"))
        atexit(finalizeTooLate);
    begin(arguments[1]);

    if (!strcmp(way, "unload")) {
        dlclose(library);
        begin(arguments[1]);
        dlclose(library);
        _exit(0); /* nothing is left to the end of the process */
    }
    if (!strcmp(way, "fork")) {
        if (fork() == 0)
            exit(0);
        wait(NULL);
        _exit(0);
    }
    if (!strcmp(way, "trace"))
        CALL(SetDebug)();
    return 0;
}
