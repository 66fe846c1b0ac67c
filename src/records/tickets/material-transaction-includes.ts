/** The records that a ticket's page needs. They are loaded again after the ticket was edited. */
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
