/*
 * Shows the detail page of a customer as a scrolling column of cards. FormalDetailInfo receives
 * the whole record and hands it to one component per section; shops and addresses appear only when
 * there are some, whereas the basic and service sections are always there. Nothing is loaded here:
 * the parent owns the record and passes `onRetry` when the retry card should stand on top. The
 * small parts below share the same rows, tags and values, so the sections line up.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CopyBtn } from "@/component/button/CopyBtn";
import { CardBox } from "@/component/card/CardBox";
import { RetryBlock } from "@/component/list/RetryBlock";
import { reach } from "@/component/reach";
import { ScrollView } from "@/component/ScrollView";
import { theme } from "@/component/theme";
import { CallManager } from "@/module/calls/callManager";
import { shortDate } from "../../widgets/cardParts";
import { type CustomerDetail, figuresOf, productLineOf, type Shop } from "./customerDetail";
import { each, Line, Note, Row, Section, Tag, Value } from "./detailParts";

interface FormalDetailInfoProps {
  detail: CustomerDetail;
  /** Given while the detail couldn't be loaded. */
  onRetry?: () => void;
}

/**
 * An empty record is fine, because its lists are empty arrays: the basic and service sections then
 * appear without data, under the retry card if loading failed. The press handler is wrapped so
 * that `onRetry` doesn't receive the press event.
 */
export function FormalDetailInfo({ detail, onRetry }: FormalDetailInfoProps) {
  const { shopInfos, addressList } = detail;
  return (
    <ScrollView contentContainerStyle={styles.cards}>
      {onRetry && (
        <CardBox>
          <RetryBlock onPress={() => onRetry()} />
        </CardBox>
      )}
      <Basics {...detail} />
      {shopInfos.length > 0 && (
        <Section title="店铺信息">
          {each(shopInfos, (shop, index) => (
            <ShopBlock shop={shop} isFirst={index === 0} />
          ))}
        </Section>
      )}
      {addressList.length > 0 && (
        <Section title="地址信息">
          {each(addressList, ({ addressType, detailAddress }) => (
            <Row label={addressType}>
              <Value text={detailAddress} />
            </Row>
          ))}
        </Section>
      )}
      <Service {...detail} />
    </ScrollView>
  );
}

function Basics(detail: CustomerDetail) {
  const { bindWeComUsers, wxContacts, snAndSysTypes } = detail;
  // Two rows can carry the label 微信: colleagues bound to the customer, then the customer's own
  // contacts, whose names can be copied. Optional texts end in null and not "", since React Native
  // can't render a bare string outside a Text. For a customer number without a type name, `trim`
  // removes the leading space, and only `snShort` is copied.
  return (
    <Section title="基础信息">
      <Row label="手机">
        <Phone {...detail} />
      </Row>
      {bindWeComUsers.length > 0 && (
        <Row label="微信">
          {each(bindWeComUsers, ({ roleName, userName }) => (
            <Line>
              {roleName ? <Tag text={roleName} /> : null}
              <Value text={userName} />
            </Line>
          ))}
        </Row>
      )}
      {wxContacts.length > 0 && (
        <Row label="微信">
          {each(wxContacts, ({ nickName, bindTag }) => (
            <Line>
              <Value text={nickName} />
              {bindTag ? <Note text={bindTag} /> : null}
              <CopyBtn value={nickName} label={`复制微信 ${nickName}`} />
            </Line>
          ))}
        </Row>
      )}
      {snAndSysTypes.length > 0 && (
        <Row label="客户编号">
          {each(snAndSysTypes, ({ sysTypeName = "", snShort = "" }) => (
            <Line>
              <Value text={`${sysTypeName} ${snShort}`.trim()} />
              <CopyBtn value={snShort} label={`复制客户编号 ${snShort}`} />
            </Line>
          ))}
        </Row>
      )}
    </Section>
  );
}

/** Somebody without the permission can call the number, but neither read nor copy it. */
function Phone({ realMobile = "", mobile, hasPermission }: CustomerDetail) {
  // With the permission, a missing real number shows as empty and doesn't fall back to the masked
  // one. The call below takes `realMobile` in both cases, because a masked number can't be
  // dialled.
  const shown = hasPermission ? realMobile : mobile;
  return (
    <Line>
      <Pressable
        role="button"
        aria-label={`拨打 ${shown || "-"}`}
        style={styles.phone}
        onPress={() => CallManager.makeCall(realMobile)}
      >
        <Value text={shown} style={shown ? styles.number : undefined} />
      </Pressable>
      {hasPermission && <CopyBtn value={realMobile} label="复制手机号" />}
    </Line>
  );
}

function ShopBlock({ shop, isFirst }: { shop: Shop; isFirst: boolean }) {
  // The tag is left out only for undefined, a shop without a product line; an unknown line gives
  // "" and still gets its tag.
  const productLine = productLineOf(shop);
  // The first shop gets `false` as its style, which React Native ignores, so the dividing line
  // appears only between shops. The figures can serve as their own keys because each starts with a
  // different label.
  return (
    <View style={!isFirst && styles.nextShop}>
      <Line>
        {productLine !== undefined && <Tag text={productLine} />}
        <Value text={shop.shopName} />
      </Line>
      {shop.address ? <Note text={shop.address} /> : null}
      <View style={styles.figures}>
        {figuresOf(shop).map((figure) => (
          <Note key={figure} text={figure} />
        ))}
      </View>
    </View>
  );
}

/**
 * The halves wrap, so the first two share a line and the source stands on the next.
 */
const Service = ({ belongName, formalDate, sourceName }: CustomerDetail) => (
  <Section title="服务信息">
    <View style={styles.columns}>
      <Half label="归属人" text={belongName} />
      <Half label="成交时间" text={shortDate(formalDate)} />
      <Half label="客户来源" text={sourceName} />
    </View>
  </Section>
);

/**
 * Takes half the width of a wrapping row; outside such a container the halves would stack.
 */
const Half = ({ label, text }: { label: string; text?: string }) => (
  <View style={styles.half}>
    <Row label={label}>
      <Value text={text} />
    </Row>
  </View>
);

const styles = StyleSheet.create({
  cards: { gap: 10, padding: theme.space.m, paddingBottom: theme.space.xl },
  phone: { minWidth: theme.touch, ...reach(5) },
  number: { textDecorationLine: "underline" },
  nextShop: {
    marginTop: 10,
    paddingTop: theme.space.xs,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
  figures: { flexDirection: "row", flexWrap: "wrap", columnGap: theme.space.m },
  columns: { flexDirection: "row", flexWrap: "wrap" },
  half: { width: "50%" },
});
