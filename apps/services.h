#pragma once

/// Runs the server until it is stopped by a signal. Takes the arguments of `main` and returns the exit code.
int RunServer(int count, char** arguments);
