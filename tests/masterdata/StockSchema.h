/*
 * Builds message types at run time from short field lists and converts their messages between text
 * and bytes. The constructor describes the messages as one proto3 file and the pool turns that
 * into descriptors, from which New makes empty messages. Bytes and Text go through New in opposite
 * directions.
 */
#pragma once

#include <map>
#include <memory>
#include <sstream>
#include <string>

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/text_format.h>

// Messages of a schema written in a test, handled by the Protocol Buffers library alone: what it
// reads and writes is the measure for the bytes of our rows.
class StockSchema {
 public:
  // Message name to fields, as in {"Anim", "repeated int32 items 1, string name 2"}.
  explicit StockSchema(const std::map<std::string, std::string>& messages) {
    google::protobuf::FileDescriptorProto file;
    file.set_name("test.proto");
    // Under proto3, repeated numbers are packed by default and plain fields with a zero or empty
    // value are not written.
    file.set_syntax("proto3");
    for (const auto& [name, fields] : messages) {
      auto& message = *file.add_message_type();
      message.set_name(name);
      std::istringstream lines(fields);
      // The space left after a comma does no harm, since AddField reads word by word.
      for (std::string line; std::getline(lines, line, ',');) AddField(line, message);
    }
    file_ = pool_.BuildFile(file);
  }

  // The bytes of a message given in the text format.
  std::string Bytes(const std::string& message, const std::string& text) {
    const auto made = New(message);
    // A failure comes back as text, such as "not Anim", and so shows up in the caller's
    // comparison.
    if (!google::protobuf::TextFormat::ParseFromString(text, made.get())) return "not " + message;
    return made->SerializeAsString();
  }

  std::string Text(const std::string& message, const std::string& bytes) {
    const auto made = New(message);
    if (!made->ParseFromString(bytes)) return "not " + message;
    std::string text;
    google::protobuf::TextFormat::PrintToString(*made, &text);
    return text;
  }

 private:
  static void AddField(const std::string& line, google::protobuf::DescriptorProto& message) {
    using Field = google::protobuf::FieldDescriptorProto;
    std::istringstream words(line);
    std::string type, name;
    int number;
    words >> type;
    auto& field = *message.add_field();
    // The label must be set before type is read again: in "repeated Anim items 1" the first word
    // gives the label, the second the type.
    field.set_label(type == "repeated" ? Field::LABEL_REPEATED : Field::LABEL_OPTIONAL);
    if (type == "repeated") words >> type;
    words >> name >> number;
    field.set_name(name);
    field.set_number(number);
    static const std::map<std::string, Field::Type> types = {{"int32", Field::TYPE_INT32},
                                                             {"bool", Field::TYPE_BOOL},
                                                             {"float", Field::TYPE_FLOAT},
                                                             {"string", Field::TYPE_STRING},
                                                             {"fixed64", Field::TYPE_FIXED64}};
    if (const auto found = types.find(type); found != types.end()) {
      field.set_type(found->second);
    } else {
      // Another word is taken as a message name. The pool resolves it in BuildFile, so messages
      // may refer to each other in whatever order they are added.
      field.set_type_name(type);
    }
  }

  std::unique_ptr<google::protobuf::Message> New(const std::string& message) {
    // The name must be one of those given to the constructor.
    const auto* type = file_->FindMessageTypeByName(message);
    return std::unique_ptr<google::protobuf::Message>(factory_.GetPrototype(type)->New());
  }

  // The factory uses the pool and its messages need the factory, so the pool is declared first and
  // destroyed last. The pool also owns what file_ points to.
  google::protobuf::DescriptorPool pool_;
  google::protobuf::DynamicMessageFactory factory_{&pool_};
  const google::protobuf::FileDescriptor* file_;
};
