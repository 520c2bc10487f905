#include "app/Program.h"

int main(int count, char** arguments) { return RunProgram(count, arguments); }
