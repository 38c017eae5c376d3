/*
 * Shows either the list of sections or one opened section, inside the providers for insets and
 * overlays. The choice is held in state and mirrored in the `gallery` query parameter: the
 * parameter is read once on mount, and later changes go through `open`, which writes both. A
 * section's component is loaded when its page mounts, and the section's flags decide who supplies
 * the header and the scrolling.
 */
import { type ComponentType, useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { InsetsProvider } from "@/component/insets";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { ScreenFrame } from "@/component/ScreenFrame";
import { ScrollView } from "@/component/ScrollView";
import { ToastHost } from "@/component/ToastHost";
import { theme } from "@/component/theme";
import { Action, Example } from "./Example";
import { type GallerySection, type SectionProps, sections } from "./sections";

/** The UI kit's development page, where its components can be seen and tried. */
export function Gallery() {
  const [section, setSection] = useState(() => {
    // A missing parameter gives null and an unknown title matches nothing, so `find` returns
    // undefined and the list is shown.
    const asked = new URLSearchParams(location.search).get("gallery");
    return sections.find(({ title }) => title === asked);
  });
  const open = (next: GallerySection | undefined) => {
    // Replacing the history entry keeps the browser's back button from stepping through sections
    // opened earlier. Going back to the list leaves an empty `?gallery=`, which matches no title
    // on a reload.
    history.replaceState(null, "", `?gallery=${next?.title ?? ""}`);
    setSection(next);
  };
  return (
    <InsetsProvider>
      <OverlayHost>
        <ScreenFrame>
          {section ? (
            <SectionPage section={section} onBack={() => open(undefined)} />
          ) : (
            <>
              <NavigationHeader
                navigation={{ goBack() {} }}
                navigationLeftItem=""
                navigationTitleItem="组件"
              />
              <ScrollView style={styles.page}>
                <Example title="界面组件">
                  {sections.map((one) => (
                    <Action key={one.title} label={one.title} onPress={() => open(one)} />
                  ))}
                </Example>
              </ScrollView>
            </>
          )}
        </ScreenFrame>
      </OverlayHost>
      <ToastHost />
    </InsetsProvider>
  );
}

function SectionPage({ section, onBack }: { section: GallerySection; onBack: () => void }) {
  const [Content, setContent] = useState<ComponentType<SectionProps>>();
  useEffect(() => {
    // React calls a function passed to a state setter as an updater. The arrow returns the
    // component so that it is stored; passed bare, it would be run and its result stored instead.
    section.load().then((component) => setContent(() => component));
  }, [section]);
  // Undefined until the load finishes: a bare section draws nothing until then, and the others
  // show their header over an empty page.
  const content = Content && <Content onBack={onBack} />;
  if (section.bare) return content;
  return (
    <>
      <NavigationHeader navigation={{ goBack: onBack }} navigationTitleItem={section.title} />
      {section.fills ? content : <ScrollView style={styles.page}>{content}</ScrollView>}
    </>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: theme.color.page } });
