/** The includes for a ticket's page. The page uses them again after an edit. */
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
