#include "engine/core/StandardStreams.h"

#include <fcntl.h>
#include <unistd.h>

void StandardStreams::ReplaceClosed() {
    int file = 0;
    do {
        file = open("/dev/null", O_RDWR);  // always takes the lowest free number
    } while (file >= 0 && file <= STDERR_FILENO);
    if (file >= 0) close(file);
}
