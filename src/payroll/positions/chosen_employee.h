#pragma once

// Pay reads the current rows of personnel, so its rules go to whoever is paid. The user's next entry is about
// the employee and employment that he had chosen: after the outermost such work, or an error in it, they are
// current again. Unless a window shows them they return when somebody looks, as a list computes one employee
// after the other.
class [[nodiscard]] ChosenEmployee {
public:
    ChosenEmployee();
    ChosenEmployee(const ChosenEmployee &) = delete;
    ~ChosenEmployee();

private:
    static inline int atWork = 0;
    bool isOutermost = false;
};
