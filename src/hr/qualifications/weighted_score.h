#pragma once

// The weighted average of grades, beside that of the grades that the library gives as a reference.
class WeightedScore {
public:
    void add(int weight, double grade, double reference) {
        weights += weight;
        grades += weight * grade;
        references += weight * reference;
    }

    // 0 without grades.
    double average() const { return weights > 0 ? grades / weights : 0; }
    double reference() const { return weights > 0 ? references / weights : 0; }

private:
    double weights = 0, grades = 0, references = 0;
};
