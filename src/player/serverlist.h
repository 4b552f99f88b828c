#pragma once

#include <exception>
#include <functional>
#include <memory>

#include "engine/Log.h"
#include "protocol/enums.h"

// Applies what the server sent, record by record. One that can't be applied, such as an item that
// no table knows, is logged and left out.
template <class List, class Work>
void ApplyEach(const List& records, const char* what, Work work) {
  for (const auto& record : records) {
    try {
      work(record);
    } catch (const std::exception& error) {
      Log::Error("{}: {}", what, error.what());
    }
  }
}

// Refills the records that are there already, since others hold them, and adds the new ones. The
// key is a member of what the server sent.
template <class Records, class List, class Key>
void MergeEach(Records& records, const List& list, Key key, const char* what) {
  ApplyEach(list, what, [&](const auto& info) {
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

// By the kind of the update.
template <class Records, class List, class Key>
void UpdateEach(GameServerMessage::CmdPackageUpdateType type, Records& records, const List& list,
                Key key, const char* what) {
  if (type == GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE)
    MergeEach(records, list, key, what);
  else
    EraseEach(records, list, key);
}
