#pragma once

namespace veloria {

// Describes one more class of components, which would otherwise wait for the first page that uses it. Gives false if
// all of them are described.
bool DescribeAnotherType();

}  // namespace veloria
