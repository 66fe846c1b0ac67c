/** The records from which a list shows each release's trucker, material and supplier. */
export const LISTED_RELEASE_INCLUDES = [
  'trucker',
  'tender-job-schedule-shift',
  'purchase-order',
  'purchase-order.material-supplier',
  'purchase-order.material-type',
].join(',');
