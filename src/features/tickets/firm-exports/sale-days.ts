import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { addDays } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** Returns yesterday, which every form proposes: today's tickets are not complete yet. */
export const useYesterday = (): string => addDays(useService(NavHierarchy).today, -1);

export const saleDayRules = (model: { saleDateMin: string; saleDateMax: string }) => ({
  saleDateMin: validates.presence(),
  saleDateMax: [
    validates.presence(),
    validates.inline(
      () => model.saleDateMax >= model.saleDateMin || 'The last day must not be before the first',
    ),
  ],
});
