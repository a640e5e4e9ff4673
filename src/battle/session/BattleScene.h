#pragma once

namespace Client::Battle {

// The running battle's map lies under snow: dust and earth are white there.
bool IsOnSnow();

} // namespace Client::Battle
