/** The requests that the client makes around any screen: for the user, and for the organizations in the address. */
export const SESSION_REQUEST = [
  String.raw`(brokers|customers|truckers|developers|material-suppliers|users)/\w+(\?|$)`,
  String.raw`brokers\?filter\[id\]`,
  String.raw`[\w-]*memberships\?(?=.*filter\[organization\])(?=.*filter\[user\])`,
  String.raw`[\w-]+-memberships\?filter\[user\]=\d+&include=organization,broker,user`,
  String.raw`customer-memberships\?filter\[user\]=\d+&filter\[kind\]=manager`,
  String.raw`ui-tours(\?|/|$)`,
].join('|');

/** The counts of waiting work, which the frame loads some seconds after a page. If one fails, the notifications say so. */
export const NOTIFICATION_REQUEST = [
  String.raw`action-items\?filter\[team-member\]`,
  String.raw`tender-job-schedule-shifts\?.*filter\[without-ready-to-work-service-event\]`,
  String.raw`organization-invoices-batches\?.*filter\[processed\]`,
  String.raw`broker-invoices\?filter\[batch-status\]=.*\bnever_processed\b`,
].join('|');
