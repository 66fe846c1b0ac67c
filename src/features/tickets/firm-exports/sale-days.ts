import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { addDays } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** The day that each form proposes, as its tickets are complete. */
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
