#pragma once

// The whole program: reads the options, starts the engine, plays or checks, and stops. Gives the exit code.
int RunProgram(int count, char** arguments);
