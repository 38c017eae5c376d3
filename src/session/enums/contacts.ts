// Codes of the contacts' screens, some of which the workbench's screens share.

/** Tabs of a contact list. */
export enum ETabType {
  Follow = "Follow",
  Clients = "Clients",
  Potentials = "Potentials",
  NoRelated = "NoRelated",
}

/** Actions on a contact's row. */
export enum EOperation {
  CALL = "call",
  COPY_WX_NICK_NAME = "copyWxNickName",
  BIND_POTENTIAL = "bindPotential",
  BIND_FORMAL = "bindFormal",
  UNBIND_WX = "unbindWx",
  CREATE_POTENTIAL = "createPotential",
  VIEW_DETAIL = "viewDetail",
  BIND_WX = "bindWx",
  JOIN = "join",
  DELETE = "delete",
  SHARE = "share",
}

/** Whose page it is: an opportunity's or a formal customer's. */
export enum EPageType {
  POTENTIAL = "potential",
  FORMAL = "formal",
}

export enum EBindWxFlag {
  BIND = 1,
  UN_BIND = 0,
}

export enum EPotentialFilterFlag {
  ALL = 0,
  SHARE = 1,
  CREATED = 2,
  HANDOVER = 3,
}

/** What the bind sheet does with the chosen contact. */
export enum EBindWxMode {
  /** Hands it to the caller, for a new opportunity. */
  ADD_POTENTIAL = "addPotential",
  BIND_FORMAL = "bindFormal",
  BIND_POTENTIAL = "bindPotential",
}

export enum EFormalFilterFlag {
  ALL = 1,
  BELONG_ME = 2,
  START = 3,
}

export enum EAddPotentialMode {
  MANUAL = "manual",
  WX = "wx",
}
