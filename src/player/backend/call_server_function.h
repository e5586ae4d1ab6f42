#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/json.h"
#include "engine/outcome.h"
#include "player/backend/account_reader.h"
#include "player/backend/callbacks.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/play_fab_communicator.h"
#include "records/functions/server_function.h"
#include "rules/title_data.h"

namespace Viza {

/// Converts a reply to its record. Members that are missing or can't be parsed keep their default values.
template <class Reply>
Reply ReadReply(const JsonObject& json) {
  using namespace boost::describe;
  using Members = describe_members<Reply, mod_public | mod_inherited>;
  Reply reply;
  [&]<template <class...> class List, class... D>(List<D...>) {
    ((reply.*D::pointer = json.Get(JsonTypeOf<Reply>::NameOf(D::name), std::move(reply.*D::pointer))), ...);
  }(Members{});
  return reply;
}

template <class Function>
constexpr ServerFunctionInfo GetFunctionInfo() {
  if constexpr (requires { Function::kLog; })
    return {Function::kName, Function::kLog.name, Function::kLog.noReplyText};
  else
    return {Function::kName};
}

template <class Function>
concept HasPrice = requires(Function function) { function.price; };
/// Whether the function has a member for the fingerprint of the title data, which CallTransaction fills in.
template <class Function>
concept HasContentHash = requires(Function function) { function.content; };

/// Calls a server function of records/functions/. Then calls `onReply` or `onError`, and after that
/// `onFinished`. If the session has ended meanwhile, none of them is called. Any callback may be empty.
template <class Function>
void Call(const Function& function, std::function<void(const typename Function::Reply&)> onReply,
          ErrorAction onError = {}, std::function<void()> onFinished = {}) {
  static_assert(!HasPrice<Function> || HasContentHash<Function>,
                "call functions that have a price with CallTransaction");
  PlayFabCommunicator::ExecuteCloudScript(
      GetFunctionInfo<Function>(), std::get<JsonObject>(ToJson(function)),
      [onReply = std::move(onReply)](const JsonObject& reply) {
        Run(onReply, ReadReply<typename Function::Reply>(reply));
      },
      std::move(onError), std::move(onFinished));
}

/// Like Call, but retries until the server replies or refuses. If a reply is lost, the server may execute the
/// function twice. So only use this for functions that allow it.
template <class Function>
Routine CallUntilAnswered(Function function, std::function<void(const typename Function::Reply&)> onReply,
                          ErrorAction onRefused = {}) {
  return RunWithRetries(
      [=, onReply = std::move(onReply), onRefused = std::move(onRefused)](const RequestCallback& end) {
        Call(
            function,
            [=](const auto& reply) {
              Run(onReply, reply);
              end(RequestResult::Succeeded);
            },
            [=](const std::string& reason, RequestResult result) {
              if (result == RequestResult::Refused) onRefused(reason);
              end(result);
            });
      });
}

/// Like Call, as a routine that ends after the callbacks. `onFailed` receives the details of the error.
template <class Function>
Routine CallAndWait(Function function, std::function<void(const typename Function::Reply&)> onReply,
                    std::function<void(const CloudScriptError&)> onFailed) {
  static_assert(!HasPrice<Function> || HasContentHash<Function>,
                "call functions that have a price with CallTransactionAndWait");
  return PlayFabCommunicator::RunCloudScriptAsync(
      std::string(std::string_view(Function::kName)), std::get<JsonObject>(ToJson(function)),
      [onReply = std::move(onReply)](const JsonObject& reply) {
        Run(onReply, ReadReply<typename Function::Reply>(reply));
      },
      std::move(onFailed));
}

/// Whether to repeat a refused call. Calls with outdated title data are repeated, except for purchases: the
/// player has to agree to those again.
template <class Function>
bool ShouldRetryWithNewContent(const Function& function, std::string_view reason) {
  if constexpr (HasPrice<Function>)
    if (function.price.amount != 0) return false;
  return reason == kContentOutdated;
}

template <class Function>
TradeRequest<Function> WithContentHash(const Function& function) {
  return {function, TitleData::instance().HashCode()};
}

/// Calls a function by which the player pays or gets something. If the displayed numbers may be old, first
/// waits until the account has been read again.
///
/// After a failure, the account may differ from what the game displays: the player may have used another
/// device, or the reply was lost. So the account is read again before `onError` is called, and the title
/// data too if it has changed.
template <class Function>
void CallTransaction(const Function& function, std::function<void(const typename Function::Reply&)> onReply,
                     ErrorAction onError = {}, std::function<void()> onFinished = {}) {
  const auto handleReply = [onReply = std::move(onReply), onFinished](const auto& reply) {
    Run(onReply, reply);
    Run(onFinished);
  };
  const auto fail = [onError = std::move(onError), onFinished](const std::string& reason,
                                                               RequestResult result) {
    AccountReader::instance()->ReloadOutdatedData(reason, [=] {
      onError(reason, result);
      Run(onFinished);
    });
  };
  AccountReader::instance()->RunWhenUpToDate([=, callWithHash = WithContentHash(function)] {
    Call(callWithHash, handleReply, [=](const std::string& reason, RequestResult result) {
      if (!ShouldRetryWithNewContent(function, reason)) return fail(reason, result);
      AccountReader::instance()->ReloadOutdatedData(
          reason, [=] { Call(WithContentHash(function), handleReply, fail); });
    });
  });
}

/// Like CallTransaction, as a routine that ends after the callbacks. `onFailed` receives the details of the
/// error.
template <class Function>
Routine CallTransactionAndWait(Function function,
                               std::function<void(const typename Function::Reply&)> onReply,
                               std::function<void(const CloudScriptError&)> onFailed) {
  const Outcome read, end;
  const TradeRequest<Function> tradeRequest = WithContentHash(function);
  AccountReader::instance()->RunWhenUpToDate(read.SuccessCallback());
  if (read.IsRunning()) co_await read;
  const auto handleReply = [onReply = std::move(onReply), done = end.SuccessCallback()](const auto& reply) {
    Run(onReply, reply);
    done();
  };
  const auto fail = [onFailed = std::move(onFailed),
                     done = end.FailureCallback()](const CloudScriptError& error) {
    AccountReader::instance()->ReloadOutdatedData(error.Reason, [=] {
      Run(onFailed, error);
      done();
    });
  };
  co_await CallAndWait(tradeRequest, handleReply, [=](const CloudScriptError& error) {
    if (!ShouldRetryWithNewContent(function, error.Reason)) return fail(error);
    // The repeated call runs in AccountReader, so that it continues if the caller is destroyed.
    AccountReader::instance()->ReloadOutdatedData(error.Reason, [=] {
      AccountReader::instance()->StartRoutine(CallAndWait(WithContentHash(function), handleReply, fail));
    });
  });
  co_await end;
}

}  // namespace Viza
