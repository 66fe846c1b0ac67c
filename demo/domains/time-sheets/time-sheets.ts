import { resource } from '@demo/engine/resource';
import { reviewActionsOf } from '../time-cards/time-cards';

export const timeSheetActions = reviewActionsOf('time-sheet');

export const timeSheets = resource('time-sheets', {
  required: ['subject'],
  dependents: ['time-sheet-line-items', 'time-sheet-status-changes', 'time-sheet-no-shows'],
  defaults: { status: 'editing' },
  computed: { 'time-zone-id': (sheet) => sheet.db.calendar.zone },
  meta: {
    current_user_can_submit: (sheet) => ['editing', 'rejected'].includes(sheet.text('status')),
    current_user_can_approve: (sheet) => sheet.text('status') === 'submitted',
    current_user_can_reject: (sheet) => sheet.text('status') === 'submitted',
    current_user_can_unapprove: (sheet) => sheet.text('status') === 'approved',
  },
});
