/* An add-on, which works on a window of the test that starts it. It ends with 0 once its button was clicked.
 *
 *   visiting_addon LIBRARY
 */
#include <dadeve10.h>

#include <dlfcn.h>
#include <string.h>
#include <time.h>

#define CALL(name) ((__typeof__(&name))dlsym(library, #name))

enum { buttonClicked = 3 };

int main(int count, char **arguments) {
    const dadeve_char *const form = u"frmWork", *const none = u"", *const given = u"Zażółć";
    const struct timespec moment = {0, 5000000};
    void *const library = count == 2 ? dlopen(arguments[1], RTLD_NOW) : NULL;
    dadeve_char answer[256];
    dadeve_control_message message;

    if (!library)
        return 1;
    CALL(AddonIsWorking)();
    if (!CALL(InitMessageQueue)())
        return 2;
    CALL(AddEdit)(form, none, u"imie", 10, 40, 120, 21);
    CALL(AddButton)(form, none, u"zapisz", u"Zapisz", 10, 80, 80, 25);
    CALL(ShowForm)(form, u"Osoby", 0, 0, 400, 300);
    CALL(SetControlAsString)(form, u"imie", given);
    CALL(GetControlAsString)(form, u"imie", answer);
    if (memcmp(answer, given, sizeof u"Zażółć") != 0)
        return 3;
    CALL(CloseForm)(none); /* tells the test that the button may be clicked */
    for (;;) {
        if (!CALL(GetMessage)(&message))
            nanosleep(&moment, NULL);
        else if (message.Msg == buttonClicked)
            return strcmp(message.Name, "zapisz") == 0 ? 0 : 4;
    }
}
