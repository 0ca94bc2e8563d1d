import { StyleSheet, View } from "react-native";

import { callPeople } from "../call-people";
import type { GroupCallsView } from "../group-call-context";
import { videoTiles, type VideoTile } from "../group-call-view";
import { splitStage, videoGridLayout } from "../video-layout";
import { PictureTile, type Picture } from "./picture-tile";
import { ScreenStage } from "./screen-stage";

type Props = {
  calls: GroupCallsView;
  wide: boolean;
  /** The app is a small picture over other apps. */
  pip: boolean;
};

/** Everyone in the call in equal tiles, or around the screen that somebody shows. */
export function VideoGrid({ calls, wide, pip }: Props) {
  const { state, selfId, sendingVideo, screenOn, remoteStreams, remoteVideoOff } = calls;
  const silenced = Object.keys(remoteVideoOff).filter((id) => remoteVideoOff[id]);
  const tiles = videoTiles(
    state.call,
    selfId,
    sendingVideo,
    screenOn,
    new Set(Object.keys(remoteStreams)),
    new Set(silenced),
  );
  const people = new Map(callPeople(calls).map((person) => [person.participant.user.id, person]));
  const picturesOf = (shown: readonly VideoTile[]): Picture[] =>
    shown.flatMap((tile) => {
      const person = people.get(tile.userId);
      const stream = tile.isSelf ? calls.localVideoStream : (remoteStreams[tile.userId] ?? null);
      return person ? [{ tile, person, stream: tile.view === "video" ? stream : null }] : [];
    });

  const { stage, strip } = splitStage(tiles);
  const [onStage] = stage ? picturesOf([stage]) : [];
  if (onStage) {
    return <ScreenStage stage={onStage} strip={picturesOf(strip)} wide={wide} pip={pip} />;
  }
  const { columns, rows } = videoGridLayout(tiles.length, wide);
  const cell = { width: shareOf(columns), height: shareOf(rows) };
  return (
    <View role="list" aria-label="Кто в звонке" style={styles.grid}>
      {picturesOf(tiles).map((picture) => (
        <View key={picture.tile.userId} style={[styles.cell, cell]}>
          <PictureTile {...picture} avatarSize={rows > 2 ? 48 : 72} />
        </View>
      ))}
    </View>
  );
}

/** Rather a hair too little: rounded up, the last one of a row would slip into the next. */
const shareOf = (count: number) => `${Math.floor(1000 / count) / 10}%` as const;

const GAP = 8;

const styles = StyleSheet.create({
  // The gap around each tile, taken back at the edges of the grid.
  grid: { flex: 1, flexDirection: "row", flexWrap: "wrap", margin: -GAP / 2 },
  cell: { padding: GAP / 2 },
});
