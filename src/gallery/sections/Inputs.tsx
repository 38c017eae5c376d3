/*
 * Lets the kit's text inputs and its letter index be tried. Both search bars share one value, so
 * typing in either changes the other, while the remark and the comment each have their own. The
 * comment input is mounted only while its flag is set.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CommentInput } from "@/component/input/CommentInput";
import { RemarkView } from "@/component/input/RemarkView";
import { SearchBar } from "@/component/search/SearchBar";
import { SideBar } from "@/component/search/SideBar";
import { toast } from "@/core/look/toast";
import { Action, Example } from "../Example";

export function Inputs() {
  const [word, setWord] = useState("");
  const [remark, setRemark] = useState("");
  // Held here and not in the input, because the input is unmounted when it closes and would take a
  // state of its own with it.
  const [comment, setComment] = useState("");
  // CommentInput is handed this setter as well, so it can close itself.
  const [open, setOpen] = useState(false);
  return (
    <View>
      <View style={styles.dark}>
        <SearchBar value={word} onChangeText={setWord} />
      </View>
      <Example title="SearchBar、RemarkView">
        <View style={styles.box}>
          <SearchBar
            value={word}
            onChangeText={setWord}
            placeholder="搜索客户名称、手机号"
            inputColor="#333"
            placeholderTextColor="#999"
          />
          <RemarkView value={remark} onChangeText={setRemark} placeholder="请输入备注" />
        </View>
      </Example>
      <Example title="CommentInput">
        <Action label="写评论" onPress={() => setOpen(true)} />
      </Example>
      <View style={styles.list}>
        <SideBar
          customStyles={{ top: 0, bottom: 0 }}
          onLetterSelectedListener={(letter) => toast.show(letter)}
        />
      </View>
      {open && (
        <CommentInput
          comment={comment}
          setComment={setComment}
          setCommentVisible={setOpen}
          placeholder="请输入对李敏的跟进评论"
          submitComment={() => {
            // Nothing is sent anywhere: submitting closes the input and reports success at once.
            setOpen(false);
            toast.success("评论成功");
          }}
        />
      )}
    </View>
  );
}

/**
 * The section stands in a scrolling page, which offers no height to fill, so the box around the
 * letter index sets its own.
 */
const styles = StyleSheet.create({
  dark: { marginBottom: 16, paddingVertical: 10, backgroundColor: "#2C5DE8" },
  box: { padding: 12, gap: 12 },
  list: { height: 560, backgroundColor: "#fff" },
});
