import type { Handlers, OpenHandlers } from "./call";
import { companyPages } from "./companyPages";
import { desk } from "./desk";
import { documents, shortDocuments } from "./documents";
import { aiBot } from "./handlers/aiBot";
import { aiTaskCompletions } from "./handlers/aiTaskCompletions";
import { aiTasks } from "./handlers/aiTasks";
import { arrears } from "./handlers/arrears";
import { binding } from "./handlers/binding";
import { callRecords } from "./handlers/callRecords";
import { chatRecords } from "./handlers/chatRecords";
import { assetCheck } from "./handlers/crm/assets/check";
import { handOvers } from "./handlers/crm/assets/handOvers";
import { myAssets } from "./handlers/crm/assets/mine";
import { coreIndex } from "./handlers/crm/coreIndex";
import { customerDetail } from "./handlers/crm/customerDetail";
import { customerLists } from "./handlers/crm/customerList";
import { distribution } from "./handlers/crm/distribution";
import { followRecords } from "./handlers/crm/followRecords";
import { workbenchHome } from "./handlers/crm/home";
import { inspection } from "./handlers/crm/inspection";
import { marketStats } from "./handlers/crm/marketStats";
import { newCustomers } from "./handlers/crm/newCustomers";
import { opportunityAnalysis } from "./handlers/crm/opportunityAnalysis";
import { opportunityGroups } from "./handlers/crm/opportunityGroups";
import { performance } from "./handlers/crm/performance";
import { personalPerformance } from "./handlers/crm/personalPerformance";
import { productStats } from "./handlers/crm/productStats";
import { resignations } from "./handlers/crm/staff/resignations";
import { reviews } from "./handlers/crm/staff/reviews";
import { standards } from "./handlers/crm/staff/standards";
import { taskProgress } from "./handlers/crm/staff/taskProgress";
import { staffStats } from "./handlers/crm/staffStats";
import { waitService } from "./handlers/crm/waitService";
import { crmTags } from "./handlers/crmTags";
import { customersTab } from "./handlers/customersTab";
import { dataTab } from "./handlers/dataTab";
import { friendDetail } from "./handlers/friendDetail";
import { logins } from "./handlers/logins";
import { momentsDispatches } from "./handlers/moments/dispatches";
import { momentsMaterials } from "./handlers/moments/materials";
import { momentsTransfers, momentsUploads } from "./handlers/moments/uploads";
import { pelmarPartnerService, pelmarTestService } from "./handlers/pelmar";
import { plan } from "./handlers/plan";
import { planWrites } from "./handlers/planWrites";
import { query } from "./handlers/query";
import { referenceData } from "./handlers/referenceData";
import { reminders } from "./handlers/reminders";
import { session } from "./handlers/session";
import { todoList } from "./handlers/todoList";
import { usage } from "./handlers/usage";
import { version } from "./handlers/version";
import { visits } from "./handlers/visits";
import { webPages } from "./handlers/webPages";
import { wxStats } from "./handlers/wxStats";
import { knowledgeBase } from "./knowledgeBase";

/** The calls under "/workphone" that need no work-phone session. */
export const openHandlers: OpenHandlers = {
  ...session,
  ...logins,
  ...version,
  ...shortDocuments,
  ...pelmarPartnerService,
};

/** The calls that need a session. */
export const handlers: Handlers = {
  ...referenceData,
  ...coreIndex,
  ...productStats,
  ...marketStats,
  ...customerDetail,
  ...followRecords,
  ...staffStats,
  ...dataTab,
  ...wxStats,
  ...opportunityGroups,
  ...newCustomers,
  ...customersTab,
  ...binding,
  ...customerLists,
  ...distribution,
  ...waitService,
  ...callRecords,
  ...friendDetail,
  ...chatRecords,
  ...momentsUploads,
  ...momentsDispatches,
  ...momentsMaterials,
  ...crmTags,
  ...aiTasks,
  ...aiTaskCompletions,
  ...plan,
  ...planWrites,
  ...visits,
  ...arrears,
  ...performance,
  ...personalPerformance,
  ...opportunityAnalysis,
  ...myAssets,
  ...assetCheck,
  ...handOvers,
  ...reminders,
  ...taskProgress,
  ...standards,
  ...reviews,
  ...resignations,
  ...todoList,
  ...query,
  ...usage,
  ...workbenchHome,
  ...inspection,
  ...webPages,
  ...pelmarTestService,
};

/** Other services at the same origin. Their handlers have whole paths, such as "/doc/…". */
export const services: OpenHandlers = {
  ...documents,
  ...momentsTransfers,
  ...companyPages,
  ...knowledgeBase,
  ...aiBot,
  ...desk,
};
