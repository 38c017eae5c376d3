// Routes that code names. This file imports nothing, so that anything may name a route.

/** The two stacks of the root switch. */
export const AUTH_STACK = "AuthStack";
export const MAIN_STACK = "MainStack";

export const MAIN_TABS = "MainTabs";
export const TAB_TASK = "TabTask";
export const TAB_DATA = "TabData";
export const TAB_CUSTOMERS = "TabCustomers";
export const TAB_PELMAR = "TabPelmar";

/** Routes before login. Reminders and pushes never navigate away from them. */
export const AUTH_ROUTES = {
  loading: "AuthLoadingScreen",
  login: "LoginScreen",
  managementLoginGuide: "ManagementLoginGuideScreen",
} as const;

export const QUILLON_QUERY_SCREEN = "QuillonQueryScreen";
export const METRIC_DETAIL_SCREEN = "MetricDetailScreen";
export const WX_FRIEND_DETAIL_SCREEN = "WxFriendDetailScreen";
export const RELATED_GROUPS_SCREEN = "RelatedGroupsScreen";
export const CHAT_RECORD_MODAL = "ChatRecordModal";
export const BIND_CUSTOMER_SCREEN = "BindCustomerScreen";
export const BOUND_CUSTOMERS_SCREEN = "BoundCustomersScreen";
export const WEB_SCREEN = "WebScreen";

/** Pages that pick something for another screen. */
export const SEARCH_LIST_VIEW = "SearchListView";
export const DICT_DATA_SELECT_VIEW = "DictDataSelectView";
export const DEPARTMENT_SCREEN = "DepartmentScreen";
