#pragma once

// Every event key of the client with the arguments of its post, in order and with the exact type that each
// Value holds. Keys are texts: tables, layouts and patches use them by name too. Add a key here with the code
// that posts it, grouped by the part of the game that posts.
//
//   key                      arguments
