#pragma once

#include <dadeve10.h>

#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

// The little that a C++ host needs around the library's functions.

std::string utf8(std::u16string_view text);
std::u16string utf16(const std::string &text);

std::string lastError();
void require(bool succeeded); // else throws the library's reason
void requireDone();           // of a call without an answer; prints a warning, as the work goes on behind one

// A table or query, reached by its handle.
class Register {
public:
    struct Value {
        std::u16string field;
        std::variant<bool, int, double, std::u16string> value;
    };
    using Values = std::vector<Value>;

    // By its outward name, under the user's rights.
    explicit Register(const char16_t *name);

    int add(const Values &values) const; // gives the new row's number
    void change(const Values &values) const;
    void goTo(const char16_t *field, const char16_t *text) const;
    std::u16string text(const char16_t *field) const;
    void print(std::initializer_list<const char16_t *> fields) const;

    const int32_t handle;

private:
    void store(const Values &values) const; // in the row that is begun, or gives it up
    void set(const Values &values) const;
};
