package com.workphone

import com.facebook.react.internal.featureflags.ReactNativeFeatureFlags
import com.facebook.react.internal.featureflags.ReactNativeNewArchitectureFeatureFlagsDefaults

/** The stable release's defaults, except for two with which the app would crash. */
object ReactNativeSwitches : ReactNativeNewArchitectureFeatureFlagsDefaults() {
  /** If true, the app crashes when a text field in a scroll view gets the focus. */
  override fun enableCustomFocusSearchOnClippedElementsAndroid() = false

  /** If false, the app crashes when nested views change at once, as in a list's recycled rows. */
  override fun fixDifferentiatorParentTagForUnflattenCase() = true

  /** React Native has set its own switches while loading, so these have to be forced. */
  fun set() {
    ReactNativeFeatureFlags.dangerouslyForceOverride(this)
  }
}
