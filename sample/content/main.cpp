// make_content OUT [filter]: makes the content of the sample world.
#include "sample/content/Recipe.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs("make_content OUT [filter]\n", stderr);
        return 2;
    }
    try {
        return sample::makeContent(arguments[1], count > 2 ? arguments[2] : "") == 0 ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
