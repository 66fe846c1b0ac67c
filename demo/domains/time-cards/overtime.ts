import { resource } from '@demo/engine/resource';

/** Resets a shift's overtime to the demo's default, which is none. */
export const overtimeReset = resource('tender-job-schedule-shifts', {
  onUpdate(shift) {
    if (shift.flag('reset-hours-after-which-overtime-applies'))
      shift.set({
        'hours-after-which-overtime-applies': null,
        'reset-hours-after-which-overtime-applies': false,
      });
  },
});
