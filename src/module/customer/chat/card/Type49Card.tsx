/*
 * Turns a message's raw props into one presentation, picks the layout for it and carries out the
 * opening. A file name of its own leads to `presentStandaloneFile`, anything else to
 * `presentType49`. The layouts only draw and call back: `open` downloads a file or follows a link
 * inside `run`, and `opening` tells them that it is going on.
 */
import { useMemo } from "react";
import { systemAlert } from "@/component/alert/AppAlert";
import { useOneRun } from "@/component/useOneRun";
import { logFailure } from "@/core/log/failure";
import { openUrl } from "@/core/platform/system";
import { loginCount } from "@/core/storage/login";
import { downloadAndOpenChatFile } from "./chatFile";
import { FileCard } from "./FileCard";
import { GeneralCard } from "./GeneralCard";
import { FILE_UNAVAILABLE, presentStandaloneFile, presentType49 } from "./presentation";
import { QuoteCard } from "./QuoteCard";

interface Type49CardProps {
  extProps?: unknown;
  /** The message's raw content. */
  fallbackContent?: unknown;
  docId?: string;
  /** Of a message that is only a file. */
  standaloneFileName?: string;
  onImagePress?: (url: string) => void;
}

/** A WeChat app message or a file. It has state of its own: give it its message's id as `key`. */
export function Type49Card(props: Type49CardProps) {
  const { extProps, fallbackContent, docId, standaloneFileName } = props;
  const card = useMemo(
    () =>
      standaloneFileName
        ? presentStandaloneFile(standaloneFileName, docId)
        : presentType49(extProps, fallbackContent, docId),
    [extProps, fallbackContent, docId, standaloneFileName],
  );
  // Hooks must stay above the early return for quotes, since React needs the same hooks in the
  // same order on each render.
  const [opening, run] = useOneRun();
  const isFile = card.kind === "file";

  const open = () =>
    run(async () => {
      // Noted before the wait. If the count has moved when the opening fails, the alert would
      // appear in a login that never asked for the file, so it is dropped; the `login_changed`
      // error of `fetchAndOpen` ends quietly this way.
      const login = loginCount();
      try {
        await (isFile ? downloadAndOpenChatFile(docId, card.title) : openUrl(card.actionUrl));
      } catch (error) {
        if (isFile) logFailure("opening a chat file", error);
        if (login !== loginCount()) return;
        systemAlert("打开失败", isFile ? FILE_UNAVAILABLE : "链接暂不可用");
      }
    });

  if (card.quote) {
    return <QuoteCard title={card.title} quote={card.quote} onImagePress={props.onImagePress} />;
  }
  const Layout = isFile ? FileCard : GeneralCard;
  return <Layout card={card} opening={opening} onOpen={open} />;
}
