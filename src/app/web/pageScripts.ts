// Scripts that run in the pages. They are strings, because the pages run them and not the app, and
// are written for the oldest web view of a work phone.

/** Quotes a string for use in a script, whatever it contains. */
export const quoted = (text: string): string =>
  JSON.stringify(text).replace(/[\u2028\u2029]/g, (sign) =>
    sign === "\u2028" ? "\\u2028" : "\\u2029",
  );

/** Marks a message with the calls that a page has queued for the app. */
export const QUEUE_MARK = "__bridge__";
/** Marks a line of the page's console. It is encoded, so nothing in it looks like a request. */
export const CONSOLE_MARK = "__console__";

/**
 * The page's side of the script bridge. A page offers handlers with
 * `WebViewJavascriptBridge.registerHandler(name, handler)` and calls those of the app with
 * `WebViewJavascriptBridge.callHandler(name, data, callback)`.
 */
export const bridgeScript = `(function () {
  if (window.WebViewJavascriptBridge) return;
  var handlers = {};
  var callbacks = {};
  var count = 0;
  var queue = [];
  function flush() {
    if (!queue.length) return;
    var entries = queue;
    queue = [];
    window.ReactNativeWebView.postMessage("${QUEUE_MARK}" + JSON.stringify(entries));
  }
  function send(entry) {
    queue.push(entry);
    if (queue.length === 1) setTimeout(flush, 0);
  }
  window.TarvoKit = {
    nativeHandlers: [],
    jsHandlers: [],
    registerNativeHandler: function (name) { this.nativeHandlers.push(name); },
    registerJSHandler: function (name) { this.jsHandlers.push(name); }
  };
  window.WebViewJavascriptBridge = {
    registerHandler: function (name, handler) { handlers[name] = handler; },
    callHandler: function (name, data, callback) {
      var entry = { handlerName: name, data: data };
      if (callback) {
        count += 1;
        entry.callbackId = "js_cb_" + count;
        callbacks[entry.callbackId] = callback;
      }
      send(entry);
    },
    _handleMessageFromObjC: function (text) {
      var message = JSON.parse(text);
      if (message.responseId) {
        var callback = callbacks[message.responseId];
        delete callbacks[message.responseId];
        if (callback) callback(message.responseData);
        return;
      }
      var handler = handlers[message.handlerName];
      if (!handler) return;
      handler(message.data, function (answer) {
        if (message.callbackId) send({ responseId: message.callbackId, responseData: answer });
      });
    }
  };
})();`;

/** Passes the page's console on to the app, which writes it to its log. */
export const consoleScript = `(function () {
  if (window.hasForwardedConsole) return;
  window.hasForwardedConsole = true;
  ["log", "info", "warn", "error"].forEach(function (level) {
    var write = console[level];
    console[level] = function () {
      write.apply(console, arguments);
      try {
        var line = JSON.stringify([level].concat([].slice.call(arguments)));
        window.ReactNativeWebView.postMessage("${CONSOLE_MARK}" + encodeURIComponent(line));
      } catch (error) {}
    };
  });
})();`;

/** What a page posts when its own history has moved. */
export const HISTORY_SIGNAL = "navigationStateChange";

export const historyScript = `(function () {
  if (window.hasInjectedScript) return;
  window.hasInjectedScript = true;
  function report() { window.ReactNativeWebView.postMessage("${HISTORY_SIGNAL}"); }
  ["pushState", "replaceState"].forEach(function (name) {
    var change = history[name];
    history[name] = function () {
      var result = change.apply(history, arguments);
      report();
      return result;
    };
  });
  window.addEventListener("popstate", report);
})(); true;`;

export const TITLE_ANSWER = "documentTitle";

export const titleScript = `window.ReactNativeWebView.postMessage(JSON.stringify({
  type: "${TITLE_ANSWER}", title: document.title, url: location.href
})); true;`;

interface PageMessage {
  /** The page receives `json` as a string, or parsed into an object. */
  as: "text" | "object";
  json: string;
  on: "window" | "document";
  /** Pages of other origins never get the message, not even one that has just replaced ours. */
  origins: string[];
}

/** Raises a "message" event in the page. */
export function messageScript({ as, json, on, origins }: PageMessage): string {
  const isOurs = origins.map((origin) => `location.origin === ${quoted(origin)}`).join(" || ");
  const data = as === "object" ? `JSON.parse(${quoted(json)})` : quoted(json);
  return `if (${isOurs}) ${on}.dispatchEvent(new MessageEvent("message", { data: ${data} })); true;`;
}
