import { lightCopies } from '@data/records/record';

/** Exports with the history of their sheets. */
export const PlainCopies = lightCopies('sheet-exports', {
  'time-sheets-export': ['status', 'createdAt', 'timeSheets'],
  'time-sheet': ['timeSheetStatusChanges'],
  'time-sheet-status-change': ['changedAt', 'timeSheet'],
});
