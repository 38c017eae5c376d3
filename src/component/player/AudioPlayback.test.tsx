/*
 * Renders the playback widget with stubbed `fetch` and `Audio`, and checks which recording sounds
 * after presses, a blur and a change of data. Each sound that is created goes into `sounds` with
 * its address and current state, so the tests see sounds that were stopped as well as those still
 * playing.
 */
import { NavigationContext } from "@react-navigation/native";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AudioPlayback, type RecordingData } from "./AudioPlayback";

let sounds: { uri: string; state: string }[];
let blur: () => void;

beforeEach(() => {
  sounds = [];
  // The response succeeds and repeats the requested address, which is enough for the recording to
  // count as ready.
  vi.stubGlobal("fetch", async (url: string) => ({ ok: true, url }));
  vi.stubGlobal(
    "Audio",
    class {
      private readonly sound: { uri: string; state: string };
      constructor(uri: string) {
        this.sound = { uri, state: "new" };
        sounds.push(this.sound);
      }
      async play() {
        this.sound.state = "playing";
      }
      pause() {
        this.sound.state = "silent";
      }
      /**
       * Does nothing, so a sound's state changes only through play and pause.
       */
      removeAttribute() {}
    },
  );
});
// Unmounting stops the players, so it comes before the stubbed globals are taken away.
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

/**
 * The wait in real time lets the delayed start and the readiness check finish; inside `act`, their
 * state changes are drawn before the test goes on.
 */
const press = (name: string | RegExp) =>
  act(async () => {
    fireEvent.click(screen.getByRole("button", { name, hidden: true }));
    await new Promise((resolve) => setTimeout(resolve, 20));
  });

/**
 * Keeps the listener registered last, whatever the event, so that a test can play the part of the
 * navigator by calling `blur`.
 */
const screenOnTop = {
  addListener: (_event: string, listener: () => void) => {
    blur = listener;
    return () => {};
  },
};

/** A list of records as its screen keeps it: one player at a time. */
function Records({ records }: { records: RecordingData[] }) {
  // Expanding another record unmounts the previous player, and that is what silences it.
  const [expanded, setExpanded] = useState<string>();
  return (
    <NavigationContext.Provider value={screenOnTop as never}>
      {records.map((data, row) => (
        <AudioPlayback
          // biome-ignore lint/suspicious/noArrayIndexKey: rows are used again for other records
          key={row}
          data={{ ...data, showPlay: expanded === data.audioId }}
          onPlayAudioClick={() => setExpanded(data.audioId ?? undefined)}
        />
      ))}
    </NavigationContext.Provider>
  );
}

const a = { audioId: "a", audioDuration: 75, uri: "https://docs/a" };
const b = { audioId: "b", audioDuration: 0, uri: "https://docs/b" };

it("the pressed record turns into a player that plays, and the one before falls silent", async () => {
  render(<Records records={[a, b, { audioDuration: 5 }]} />);
  // The third record has no `audioId` and draws nothing, hence two buttons for three records.
  expect(screen.getAllByRole("button", { hidden: true })).toHaveLength(2);
  await press(/01:15/);
  expect(sounds).toEqual([{ uri: "https://docs/a", state: "playing" }]);
  await press(/00:00/);
  expect(sounds.map(({ state }) => state)).toEqual(["silent", "playing"]);
  act(() => blur());
  expect(sounds[1]?.state).toBe("silent");
  expect(screen.getByRole("button", { name: "播放录音" })).toBeTruthy();
});

it("a row reused for another recording doesn't keep the playing state", async () => {
  const voice = (data: RecordingData) => (
    <AudioPlayback data={{ ...data, showPlay: true, compact: true }} />
  );
  const { rerender } = render(voice(a));
  await press("播放语音");
  expect(screen.getByRole("button", { name: "暂停语音" }).textContent).toBe("75″");
  // The new address changes the player's key: the old player unmounts and stops, and the new one
  // begins idle. Its length of 0 gives the label without seconds.
  rerender(voice(b));
  expect(screen.getByRole("button", { name: "播放语音" }).textContent).toBe("语音");
  expect(sounds).toEqual([{ uri: "https://docs/a", state: "silent" }]);
});
