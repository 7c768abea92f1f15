#pragma once

int Allocations(); // calls of operator new so far, on any thread
