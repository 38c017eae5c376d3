/*
 * Starts the phone's script in a realm of its own and plays the native side for it. Globals,
 * native modules and Expo's core are put in place first, then the script runs, then the push is
 * sent, and last the app is rendered. Calls into the script go through a guard that turns
 * exceptions into complaints, so a faulty app still yields a phone whose complaints can be read.
 * Data made here is copied into the realm before the script gets it.
 */
import { randomUUID } from "node:crypto";
import { runInContext } from "node:vm";
import { type Any, type Bridge, FRAME, INSETS, type Module, SIZE } from "./bridge";
import { copierInto, phoneRealm } from "./engine";
import type { Layout } from "./layout";
import { network } from "./network";
import type { UnderTest } from "./underTest";
import { viewManager } from "./views";
import { workPhoneModules } from "./workPhoneModules";

/** Modules that only Expo's own development app has: Expo looks for them all the same. */
const EXPO = /^(Expo|EX|NativeUnimodule)/;
/** Pickers are opened with callbacks on purpose: the navigation state is never stored. */
const CALLBACK_PARAMS = "Non-serializable values were found in the navigation state";
/**
 * React Native compares this with the version in its own script and logs an error if they differ,
 * which would become a complaint. It has to follow the installed release.
 */
const VERSION = { major: 0, minor: 86, patch: 0, prerelease: null };

export type FakePhone = ReturnType<typeof startPhone>;

/**
 * Runs the phone's script with the real React Native on a fake phone. `complaints` has React's
 * warnings, uncaught errors, and the faults that the phone's parts find. `press` is the event of
 * the tapped push that starts the app.
 */
export function startPhone(script: string, root: string, layout: Layout, press?: Module) {
  const complaints: string[] = [];
  const complain = (problem: unknown) =>
    void complaints.push(String((problem as Error)?.stack ?? problem));
  // Promises rejected inside the realm surface on Node's process too. With a listener they are
  // recorded instead of ending the process.
  process.on("unhandledRejection", complain);
  const guarded = (run: () => unknown) => {
    try {
      run();
    } catch (error) {
      complain(error);
    }
  };
  // An exception in a bare timer would end the process. The timer is returned because the script's
  // `clearTimeout` needs it.
  const later = (run: Any, ms = 0, ...args: unknown[]) =>
    setTimeout(() => guarded(() => run(...args)), ms);

  // Holds getters under the names that the script registers. An event sent before the emitter has
  // registered is dropped silently.
  const callable: Record<string, () => Module> = {};
  const context = phoneRealm(complain);
  const own = copierInto(context);
  const emit = (event: string, payload: unknown) =>
    guarded(() => callable.RCTDeviceEventEmitter?.().emit(event, own(payload)));
  const bridge: Bridge = { own, later, emit, complain };

  let beforeTabs: string[] | undefined;
  const { manager, measuring, ...screen } = viewManager(bridge, layout, (texts) => {
    // `??=` keeps the list from the first time this tab's label is among the texts. Files that run
    // later don't count.
    if (texts.includes("待办")) beforeTabs ??= evaluatedFiles(context);
  });
  const net = network(bridge);
  const system: Record<string, Module | null> = {
    ...systemModules(bridge, guarded),
    ...net.modules,
    NativeDOMCxx: measuring,
  };
  // This is also the cache of `moduleOf`. The work phone's modules are in it from the start, so
  // they are handed out as they are, without the wrapper that answers any method.
  const modules = new Map(Object.entries(workPhoneModules(bridge)));
  const moduleOf = (name: string): Module | null => {
    // Null and undefined differ here: null means that the phone lacks the module, while an unknown
    // name gets an empty module that accepts every call.
    const module = EXPO.test(name) ? null : system[name];
    if (!modules.has(name)) modules.set(name, module === null ? null : forgiving(module ?? {}));
    return modules.get(name) ?? null;
  };

  Object.assign(context, {
    setTimeout: later,
    clearTimeout,
    // Nothing that a short visit shows needs an interval.
    setInterval: () => 0,
    clearInterval() {},
    requestAnimationFrame: (run: Any) => later(run, 16),
    cancelAnimationFrame: clearTimeout,
    // React Native's levels are 0 for trace, 1 for info, 2 for warnings and 3 for errors, so the
    // last two become complaints.
    nativeLoggingHook(text: string, level: number) {
      if (level > 1 && !text.startsWith(CALLBACK_PARAMS)) complain(text);
    },
    RN$Bridgeless: true,
    // Returning true tells React Native that the error is dealt with, so that it doesn't report it
    // a second time.
    RN$handleException: (error: Error) => {
      complain(error);
      return true;
    },
    // The getter is kept and not called, because calling it would load the module before it is
    // needed.
    RN$registerCallableModule(name: string, get: () => Module) {
      callable[name] = get;
    },
    __nativeComponentRegistry__hasComponent: () => true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    nativeModuleProxy: new Proxy({}, { get: (_, name) => moduleOf(String(name)) }),
    nativeFabricUIManager: manager,
    HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
  });
  // Expo's modules extend these classes while they load, so they must exist before the script
  // runs.
  context.expo = expoCore(context);
  guarded(() => runInContext(script, context, { filename: "phone.js" }));
  // React Native delivers waiting events once the script has run, before anything is rendered.
  if (press) emit("receiveRemoteNotification", press);
  guarded(() => callable.AppRegistry?.().runApplication(root, own({ rootTag: 1 }), 0));
  // The script sets `underTest` while it runs, so it is read at each call. It stays undefined if
  // the script failed before that point.
  const app = (): UnderTest => context.underTest;
  // The list is empty as well when the tabs never showed, so on its own it doesn't prove that
  // nothing ran.
  const evaluatedBeforeTabs = () => beforeTabs ?? [];
  return { complaints, app, own, evaluatedBeforeTabs, ...screen, isAsking: net.isAsking };
}

/** The files that have run so far, as Metro's own register in a development build lists them. */
const evaluatedFiles = (context: Module): string[] =>
  [...context.__r.getModules().values()]
    .filter((module) => module.isInitialized)
    .map((module) => module.verboseName);

/** Gives a module every method, so that only those whose answer the app needs are written here. */
const forgiving = (module: Module): Module =>
  new Proxy(module, { get: (own, name) => (name in own ? own[String(name)] : () => undefined) });

function systemModules({ own, later }: Bridge, guarded: Any): Record<string, Module | null> {
  const constants = (value: object) => ({ getConstants: () => own(value) });
  // Lives as long as this phone: each start begins with an empty store.
  const stored = new Map<string, string>();
  return {
    NativeMicrotasksCxx: { queueMicrotask: (run: Any) => queueMicrotask(() => guarded(run)) },
    DeviceInfo: constants({ Dimensions: { window: SIZE, screen: SIZE }, isEdgeToEdge: true }),
    PlatformConstants: constants({ reactNativeVersion: VERSION, Version: 34, Release: "14" }),
    SourceCode: constants({ scriptURL: "http://127.0.0.1:1/phone.js" }),
    AppState: constants({ initialAppState: "active" }),
    StatusBarManager: constants({ HEIGHT: INSETS.top }),
    RNCSafeAreaContext: constants({ initialWindowMetrics: { insets: INSETS, frame: FRAME } }),
    RNCNetInfo: {
      getCurrentState: async () =>
        own({ isConnected: true, isInternetReachable: true, details: {} }),
    },
    // The storage library uses the first of these modules that exists.
    PlatformLocalStorage: null,
    RNC_AsyncSQLiteDBStorage: null,
    RNCAsyncStorage: {
      // Answers in the order of the keys, with null for those not stored: with only a = 1 stored,
      // asking for a and b gives [["a", "1"], ["b", null]]. The callback takes the error first,
      // hence the leading null.
      multiGet: (keys: string[], done: Any) =>
        done(null, own(Array.from(keys, (key) => [key, stored.get(key) ?? null]))),
      multiSet(pairs: [string, string][], done: Any) {
        for (const [key, value] of pairs) stored.set(key, value);
        done(null);
      },
      multiRemove(keys: string[], done: Any) {
        for (const key of keys) stored.delete(key);
        done(null);
      },
      getAllKeys: (done: Any) => done(null, own([...stored.keys()])),
    },
    I18nManager: constants({ isRTL: false }),
    NativePerformanceCxx: null,
    NativeAnimatedModule: {
      // An animation jumps to its end value in a later turn, so that code waiting for its end goes
      // on without real time passing.
      startAnimatingNode: (_id: number, _node: number, { toValue }: Any, done: Any) =>
        later(() => done(own({ finished: true, value: toValue }))),
    },
  };
}

/**
 * The classes that Expo's modules extend, a protected store, folders without files, and modules
 * that answer nothing.
 */
function expoCore(context: Module) {
  // The code is evaluated in the realm so that its classes and promises are the script's own.
  // `randomUUID` is passed in, as the realm has no `crypto`. What `any` makes answers by the form
  // of the name: one with a capital gives a further class, kept so that it is the same at the next
  // access, and one ending in Async or Sync gives a promise of null. Names listed in `absent` stay
  // undefined, and any other module is made at its first use.
  return runInContext(
    `((randomUUID) => {
      class EventEmitter { addListener() { return { remove() {} }; } removeListener() {} emit() {} }
      class SharedObject extends EventEmitter {}
      const any = () => new Proxy(class extends SharedObject {}, {
        get: (own, name) => name === "prototype" || name in own ? own[name]
          : /^[A-Z]/.test(String(name)) ? (own[name] = any())
          : /(Async|Sync)$/.test(String(name)) ? async () => null
          : name === "addListener" ? () => ({ remove() {} })
          : name === "removeListeners" ? () => {}
          : name === "randomUUID" ? randomUUID
          : undefined,
      });
      const absent = ["ExpoUpdates", "ExpoGo", "NativeModulesProxy"];
      const secrets = new Map();
      const ExpoSecureStore = {
        getValueWithKeyAsync: async (key) => secrets.get(key) ?? null,
        setValueWithKeyAsync: async (value, key) => void secrets.set(key, value),
        deleteValueWithKeyAsync: async (key) => void secrets.delete(key),
      };
      class Entry extends SharedObject {
        constructor(uri) { super(); this.uri = uri; }
        validatePath() {} create() {} list() { return []; }
      }
      const FileSystem = Object.assign(any(), {
        cacheDirectory: "file:///cache/", documentDirectory: "file:///documents/",
        FileSystemFile: Entry, FileSystemDirectory: Entry, info: () => ({ exists: false }),
      });
      const ExpoApplication = Object.assign(any(), { nativeApplicationVersion: "1.0.0" });
      const modules = new Proxy({ ExpoApplication, ExpoSecureStore, FileSystem }, {
        get: (own, name) => absent.includes(name) ? undefined : own[name] ??= any(),
      });
      return { EventEmitter, SharedObject, SharedRef: SharedObject, NativeModule: EventEmitter, modules };
    })`,
    context,
  )(randomUUID);
}
