/*
 * Shows the listed albums as buttons and, in a card below them, the files of the album that is
 * open. A press hands the album's `resourceRef` to the store, and the card is drawn from
 * `store.selectedAlbum`. Both parts are a `Spot`, so the store can have either scrolled into view.
 */
import { observer } from "mobx-react-lite";
import { Text } from "@/component/Text";
import { box, type } from "../look";
import { placed } from "../placed";
import { itemTitle } from "../protocol";
import { FileButtons, QueryButton, type StoreProps } from "./controls";
import { Spot } from "./Spot";

export const AlbumShelf = observer(({ store }: StoreProps) => (
  <>
    {store.albums.length > 0 && (
      <Spot store={store} place="albums" style={box.buttons}>
        {placed(store.albums).map(([place, album]) => (
          <QueryButton
            key={place}
            text={itemTitle(album)}
            onPress={() => store.showAlbum(album.resourceRef)}
          />
        ))}
      </Spot>
    )}
    {store.selectedAlbum && (
      <Spot store={store} place="album" style={box.card}>
        <Text style={type.heading}>{itemTitle(store.selectedAlbum.data)}</Text>
        <FileButtons store={store} files={store.selectedAlbum.resources} />
      </Spot>
    )}
  </>
));
