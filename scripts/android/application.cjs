/**
 * Extends Expo's prebuild so that the Android app runs Kotlin code of its own at start. One step
 * copies the source files into the generated project, and the other inserts the calls to them into
 * MainApplication.
 */
const { cpSync } = require("node:fs");
const { join } = require("node:path");
const { CodeGenerator, withDangerousMod, withMainApplication } = require("expo/config-plugins");

const KOTLIN = ["HttpClients.kt", "ReactNativeSwitches.kt"];

const SET_UP = `\
    com.workphone.ReactNativeSwitches.set()
    com.facebook.react.modules.network.OkHttpClientProvider.setOkHttpClientFactory(com.workphone.HttpClients)`;

/** Adds the Kotlin files beside this one, which set React Native up as soon as it has loaded. */
module.exports = (config) => withSetUp(withKotlin(config));

const withKotlin = (config) =>
  withDangerousMod(config, [
    "android",
    (build) => {
      // This folder must match the package com.workphone in the inserted calls, whatever the app's
      // own package is.
      const target = join(build.modRequest.platformProjectRoot, "app/src/main/java/com/workphone");
      for (const file of KOTLIN) cpSync(join(__dirname, file), join(target, file));
      return build;
    },
  ]);

const withSetUp = (config) =>
  withMainApplication(config, (build) => {
    // The tag marks the inserted block, so a repeated prebuild replaces it instead of adding a
    // second.
    build.modResults.contents = CodeGenerator.mergeContents({
      src: build.modResults.contents,
      anchor: /loadReactNative\(this\)/,
      offset: 1,
      newSrc: SET_UP,
      tag: "set-up",
      comment: "    //",
    }).contents;
    return build;
  });
