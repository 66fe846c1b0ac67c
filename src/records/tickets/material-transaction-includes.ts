/** What is loaded with one ticket, for its page and after it was edited. */
export const materialTransactionIncludes = [
  'material-type',
  'material-site.material-supplier',
  'material-unit-of-measure-quantities.unit-of-measure',
  'trip.origin',
  'trip.destination',
  'trip.tender-job-schedule-shift',
  'file-attachments',
  'source',
];
