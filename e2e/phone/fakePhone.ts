import { createContext, runInContext } from "node:vm";

// biome-ignore lint/suspicious/noExplicitAny: both sides of the bridge are untyped
type Any = any;
type Module = Record<string, Any>;

/** One view as React Native hands it to the phone. */
interface View {
  tag: number;
  name: string;
  props: Module;
  children: View[];
  handle: unknown;
}

const SIZE = { width: 390, height: 844, scale: 3, fontScale: 1 };
const INSETS = { top: 24, right: 0, bottom: 0, left: 0 };
/** Expo looks here for modules that only its own development app has. */
const EXPO = /^(Expo|EX|NativeUnimodule)/;
const VERSION = { major: 0, minor: 86, patch: 0, prerelease: null };

/**
 * Runs the phone's script with the real React Native on a phone that only pretends: views are kept
 * and not drawn, and each fills the screen. `complaints` has React's warnings and what nobody
 * catches.
 */
export function startPhone(script: string, root: string, ownModules: Record<string, Module>) {
  const complaints: string[] = [];
  const callable: Record<string, () => Module> = {};
  const context: Module = createContext({});
  /** Data as the script knows it: lists and records of its own realm. */
  const plain = (value: unknown) =>
    value === undefined ? undefined : runInContext(`(${JSON.stringify(value)})`, context);
  const guarded = (run: () => unknown) => {
    try {
      run();
    } catch (error) {
      complaints.push(String((error as Error)?.stack ?? error));
    }
  };
  let stopped = false;
  const later = (run: Any, ms = 0, ...args: unknown[]) =>
    setTimeout(() => stopped || guarded(() => run(...args)), ms);
  const emit = (event: string, payload: unknown) =>
    guarded(() => callable.RCTDeviceEventEmitter?.().emit(event, plain(payload)));

  const views = viewManager(plain, later);
  const modules: Record<string, Module | null> = {
    ...systemModules(plain, guarded, emit),
    ...ownModules,
  };
  const opened = new Map<string, Module | null>();
  const moduleOf = (name: string): Module | null => {
    const module = EXPO.test(name) ? null : modules[name];
    if (!opened.has(name)) opened.set(name, module === null ? null : forgiving(module ?? {}));
    return opened.get(name) ?? null;
  };

  Object.assign(context, {
    setTimeout: later,
    clearTimeout,
    // Nothing that a short visit shows comes round again.
    setInterval: () => 0,
    clearInterval() {},
    requestAnimationFrame: (run: Any) => later(run, 16),
    cancelAnimationFrame: clearTimeout,
    nativeLoggingHook(text: string, level: number) {
      if (level > 1) complaints.push(text);
    },
    TextEncoder,
    RN$Bridgeless: true,
    RN$handleException: (error: Error) => complaints.push(String(error?.stack ?? error)) > 0,
    RN$registerCallableModule(name: string, get: () => Module) {
      callable[name] = get;
    },
    __nativeComponentRegistry__hasComponent: () => true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    nativeModuleProxy: new Proxy({}, { get: (_, name) => moduleOf(String(name)) }),
    nativeFabricUIManager: views.manager,
    HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
  });
  context.expo = expoCore(context);
  guarded(() => runInContext(script, context, { filename: "phone.js" }));
  guarded(() => callable.AppRegistry?.().runApplication(root, plain({ rootTag: 1 }), 0));
  const stop = () => {
    stopped = true;
  };
  return { complaints, context, texts: views.texts, stop };
}

/** Answers every method, so that only what the app needs an answer from has to be told. */
const forgiving = (module: Module): Module =>
  new Proxy(module, { get: (own, name) => (name in own ? own[String(name)] : () => undefined) });

function systemModules(plain: Any, guarded: Any, emit: Any): Record<string, Module | null> {
  const constants = (value: object) => ({ getConstants: () => plain(value) });
  const stored = new Map<string, string>();
  const frame = { x: 0, y: 0, width: SIZE.width, height: SIZE.height };
  return {
    NativeMicrotasksCxx: { queueMicrotask: (run: Any) => queueMicrotask(() => guarded(run)) },
    DeviceInfo: constants({ Dimensions: { window: SIZE, screen: SIZE }, isEdgeToEdge: true }),
    PlatformConstants: constants({ reactNativeVersion: VERSION, Version: 34, Release: "14" }),
    SourceCode: constants({ scriptURL: "http://127.0.0.1:1/phone.js" }),
    AppState: constants({ initialAppState: "active" }),
    StatusBarManager: constants({ HEIGHT: INSETS.top }),
    RNCSafeAreaContext: constants({ initialWindowMetrics: { insets: INSETS, frame } }),
    RNCNetInfo: { getCurrentState: async () => plain({ isConnected: true, details: {} }) },
    RNCAsyncStorage: {
      multiGet: (keys: string[], done: Any) =>
        done(null, plain(Array.from(keys, (key) => [key, stored.get(key) ?? null]))),
      multiSet(pairs: [string, string][], done: Any) {
        for (const [key, value] of pairs) stored.set(key, value);
        done(null);
      },
      multiRemove(keys: string[], done: Any) {
        for (const key of keys) stored.delete(key);
        done(null);
      },
    },
    Networking: {
      async sendRequest(method: string, url: string, id: number, headers: Any, body: Any) {
        try {
          const sent = { method, headers: [...headers], ...(body.string && { body: body.string }) };
          const answer = await fetch(url, sent as RequestInit);
          emit("didReceiveNetworkResponse", [
            id,
            answer.status,
            Object.fromEntries(answer.headers),
          ]);
          const text = await answer.text();
          emit("didReceiveNetworkData", [id, { blobId: text, offset: 0, size: text.length }]);
          emit("didCompleteNetworkResponse", [id, null]);
        } catch (error) {
          emit("didCompleteNetworkResponse", [id, String(error)]);
        }
      },
    },
    FileReaderModule: { readAsText: async ({ blobId }: Any) => blobId },
    I18nManager: constants({ isRTL: false }),
    NativePerformanceCxx: null,
    NativeAnimatedModule: {
      startAnimatingNode: (_id: number, _node: number, { toValue }: Any, done: Any) =>
        setTimeout(() => guarded(() => done(plain({ finished: true, value: toValue })))),
    },
  };
}

/** The classes that Expo's modules extend, and modules that answer nothing. */
function expoCore(context: Module) {
  return runInContext(
    `(() => {
      class EventEmitter { addListener() { return { remove() {} }; } removeListener() {} emit() {} }
      class SharedObject extends EventEmitter {}
      const any = () => new Proxy(class extends SharedObject {}, {
        get: (own, name) => name === "prototype" || name in own ? own[name]
          : /^[A-Z]/.test(String(name)) ? (own[name] = any())
          : /(Async|Sync)$/.test(String(name)) ? async () => null
          : name === "addListener" ? () => ({ remove() {} })
          : name === "randomUUID" ? () => "0".repeat(8) + Math.random()
          : undefined,
      });
      const absent = ["ExpoUpdates", "ExpoGo", "NativeModulesProxy"];
      const modules = new Proxy({}, {
        get: (own, name) => absent.includes(name) ? undefined : own[name] ??= any(),
      });
      return { EventEmitter, SharedObject, SharedRef: SharedObject, NativeModule: EventEmitter, modules };
    })()`,
    context,
  );
}

function viewManager(plain: Any, later: Any) {
  let roots: View[] = [];
  let dispatch: Any;
  const mounted = new Set<number>();
  const copy = (view: View, changes: Module | null, children: View[]): View => ({
    ...view,
    props: { ...view.props, ...changes },
    children: [...children],
  });
  const all = (views = roots): View[] => views.flatMap((view) => [view, ...all(view.children)]);
  const textOf = (view: View): string =>
    view.name === "RCTRawText" ? String(view.props.text) : view.children.map(textOf).join("");
  const frame = { x: 0, y: 0, width: SIZE.width, height: SIZE.height };
  const fire = (view: View, type: string, event: object) =>
    dispatch(view.handle, type, Object.assign(plain(event), { target: view.tag }));

  const manager = {
    createNode: (
      tag: number,
      name: string,
      _root: number,
      props: Module,
      handle: unknown,
    ): View => ({
      tag,
      name,
      props: { ...props },
      children: [],
      handle,
    }),
    cloneNode: (view: View) => copy(view, null, view.children),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, null, children),
    cloneNodeWithNewProps: (view: View, props: Module) => copy(view, props, view.children),
    cloneNodeWithNewChildrenAndProps: (view: View, props: Module) => copy(view, props, []),
    createChildSet: () => [],
    appendChild(parent: View, child: View) {
      parent.children.push(child);
      return parent;
    },
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    completeRoot(_root: number, set: View[]) {
      roots = [...set];
      for (const view of all()) {
        if (mounted.has(view.tag)) continue;
        mounted.add(view.tag);
        if (view.props.onLayout) later(() => fire(view, "topLayout", { layout: frame }));
        if (view.name === "RNCSafeAreaProvider") {
          later(() => fire(view, "topInsetsChange", { insets: INSETS, frame }));
        }
      }
    },
    registerEventHandler(handler: Any) {
      dispatch = handler;
    },
    measure: (_view: View, done: Any) => done(0, 0, SIZE.width, SIZE.height, 0, 0),
    measureInWindow: (_view: View, done: Any) => done(0, 0, SIZE.width, SIZE.height),
    measureLayout: (_a: View, _b: View, _fail: Any, done: Any) =>
      done(0, 0, SIZE.width, SIZE.height),
    getBoundingClientRect: () => plain([0, 0, SIZE.width, SIZE.height]),
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps() {},
    dispatchCommand() {},
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_getCurrentEventPriority: () => 32,
  };

  return {
    manager,
    texts: () =>
      all()
        .filter(({ name }) => name === "RCTText")
        .map(textOf),
  };
}
