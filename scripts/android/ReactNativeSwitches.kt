package com.workphone

import com.facebook.react.internal.featureflags.ReactNativeFeatureFlags
import com.facebook.react.internal.featureflags.ReactNativeNewArchitectureFeatureFlagsDefaults

/** The stable release's own switches, but for two with which the app would crash. */
object ReactNativeSwitches : ReactNativeNewArchitectureFeatureFlagsDefaults() {
  /** When a text field in a scroll view gets the focus. */
  override fun enableCustomFocusSearchOnClippedElementsAndroid() = false

  /** When views inside one another change at once, as in the rows that a list uses again. */
  override fun fixDifferentiatorParentTagForUnflattenCase() = true

  /** React Native has set its own while it loaded, and takes others only by force. */
  fun set() {
    ReactNativeFeatureFlags.dangerouslyForceOverride(this)
  }
}
