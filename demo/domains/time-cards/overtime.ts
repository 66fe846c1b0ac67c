import { resource } from '@demo/engine/resource';

/** The demo's default is no overtime at all. */
export const overtimeReset = resource('tender-job-schedule-shifts', {
  onUpdate(shift) {
    if (shift.flag('reset-hours-after-which-overtime-applies'))
      shift.set({
        'hours-after-which-overtime-applies': null,
        'reset-hours-after-which-overtime-applies': false,
      });
  },
});
