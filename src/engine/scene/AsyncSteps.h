// Resumes the asynchronous steps that are due: part of the frame, for the sources of this folder.
#pragma once

namespace AsyncSteps {
void RunDue();
}
