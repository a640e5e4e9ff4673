#include "startup/GameResUpdateManager.h"

namespace Client {

std::string GameResUpdateManager::CountryCode = "CN";

} // namespace Client
