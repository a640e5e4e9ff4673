#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "engine/reflect/Lookup.h"

// Protobuf has descriptions of its own; the registry only finds them by the names of the C++ classes.
namespace Engine::Reflect {

const google::protobuf::Descriptor* Type::FindMessage() const {
    const Type* object = kind == Kind::Object ? this : element;
    if (!object || object->kind != Kind::Object) return nullptr;
    std::string name(object->name);
    for (std::size_t at; (at = name.find("::")) != name.npos;)
        name.replace(at, 2, 1, '.');
    const google::protobuf::DescriptorPool* pool = google::protobuf::DescriptorPool::generated_pool();
    // A message inside another one is the class "Outer_Inner".
    while (true) {
        if (const google::protobuf::Descriptor* found = pool->FindMessageTypeByName(name)) return found;
        const std::size_t at = name.rfind('_');
        if (at == name.npos) return nullptr;
        name[at] = '.';
    }
}

std::shared_ptr<google::protobuf::Message> CopyOf(const google::protobuf::Message& message) {
    std::shared_ptr<google::protobuf::Message> copy(message.New());
    copy->CopyFrom(message);
    return copy;
}

Ptr<google::protobuf::Message> NewMessage(const Type& type) {
    const google::protobuf::Descriptor* message = type.FindMessage();
    if (!message) return nullptr;
    const google::protobuf::Message* model =
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(message);
    return Ptr<google::protobuf::Message>(std::shared_ptr<google::protobuf::Message>(model->New()));
}

} // namespace Engine::Reflect
