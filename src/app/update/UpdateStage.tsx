import { makeAutoObservable, observableRef } from "mobx";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";

/**
 * Where a running update shows itself, above the navigator. It stays empty for most of the app's
 * life, so what it shows is loaded with the update.
 */
class Stage {
  content: ReactNode = null;

  constructor() {
    makeAutoObservable(this, { content: observableRef });
  }

  show(content: ReactNode): void {
    this.content = content;
  }
}

export const updateStage = new Stage();

export const UpdateStage = observer(() => updateStage.content);
