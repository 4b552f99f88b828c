#pragma once

#include <exception>
#include <functional>
#include <memory>

#include "engine/Log.h"
#include "protocol/enums.h"

// Calls `work` for each record. If one fails, logs the error and goes on with the next one.
template <class List, class Work>
void ApplyEach(const List& records, const char* nameForLog, Work work) {
  for (const auto& record : records) {
    try {
      work(record);
    } catch (const std::exception& error) {
      Log::Error("{}: {}", nameForLog, error.what());
    }
  }
}

// Adds new records. Changes known ones and doesn't replace them, because panels hold pointers.
template <class Records, class List, class Key>
void MergeEach(Records& records, const List& list, Key key, const char* nameForLog) {
  ApplyEach(list, nameForLog, [&](const auto& info) {
    if (const auto known = records.find(std::invoke(key, info)); known != records.end())
      return known->second->SetData(info);
    auto record = std::make_shared<typename Records::mapped_type::element_type>();
    record->SetData(info);
    records[std::invoke(key, info)] = std::move(record);
  });
}

template <class Records, class List, class Key>
void EraseEach(Records& records, const List& list, Key key) {
  for (const auto& info : list) records.erase(std::invoke(key, info));
}

// Adds or changes the records that the server has sent, or removes them. `type` says which.
template <class Records, class List, class Key>
void UpdateEach(GameServerMessage::CmdPackageUpdateType type, Records& records, const List& list,
                Key key, const char* nameForLog) {
  if (type == GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE)
    MergeEach(records, list, key, nameForLog);
  else  // VQPACKAGEUPDATETYPE_DEL, the only other type
    EraseEach(records, list, key);
}
