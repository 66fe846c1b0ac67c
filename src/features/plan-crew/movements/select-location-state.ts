import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import { joinLoadables } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { Point } from '@platform/maps/geometry';
import type { Option } from '@ui/selects/option';
import type { MovementLocation, PlanNeed } from './equipment-movement-requirement-form';
import { describeNeed, loadJobSitesOfDay, loadPotentialRequirements } from './location-choices';

const RECENT_HOURS = 3 * 24;
const TYPING_PAUSE_MS = 400;
const SHORTEST_SEARCH = 3;

export interface SelectLocationProps {
  branchId: string;
  /** The end of the movement that the user is choosing. */
  locationType: 'origin' | 'destination';
  origin: MovementLocation | null;
  destination: MovementLocation | null;
  dateTime: Maybe<Date>;
  timeZoneId: Zone;
  equipmentId?: string;
  onChange: (location: MovementLocation | null) => void;
  /** If this is given, plans that need such a machine are offered as destinations. */
  onSelectRequirement?: (need: PlanNeed) => void;
  /** Gets each choice that is still loading, so that the form can wait for it before it saves. */
  onChoosing?: (work: Run<unknown>) => void;
}

type Choice = Option<string> & { choose: () => Flow | void };

/**
 * The places where a movement can start or end. If the user chooses a place that is not saved yet, it becomes a saved location.
 */
export class SelectLocationState extends ViewState<SelectLocationProps> {
  /** The starting values of a location that is being entered on the map. */
  @tracked accessor newLocation: (Point & { name?: string }) | null = null;
  @tracked private accessor searchText = '';

  readonly locations = new MovementLocations(this.app, this.props.branchId);

  readonly jobSites = computedTask(
    this,
    () => dayOf(this.time, this.props.timeZoneId),
    function* (day) {
      if (this.savedLocations.length === 0)
        yield* this.locations.query({
          used_after: addHours(this.use(Clock).now(), -RECENT_HOURS).toISOString(),
        });

      return yield* loadJobSitesOfDay(this.use(Store), this.props.branchId, day);
    },
  );

  private readonly potentialRequirements = computedTask(
    this,
    () => {
      const { locationType, onSelectRequirement, equipmentId, timeZoneId } = this.props;
      const isOffered = locationType === 'destination' && !!onSelectRequirement;

      return { equipmentId: isOffered ? equipmentId : undefined, day: dayOf(this.time, timeZoneId) };
    },
    function* ({ equipmentId, day }): Flow<PlanNeed[]> {
      const { branchId: broker, timeZoneId: zone } = this.props;

      return equipmentId
        ? yield* loadPotentialRequirements(this.use(Store), { broker, equipmentId, day, zone })
        : [];
    },
  );

  /** The places that are loaded for the choice, without the saved locations. If some cannot be loaded, the others are offered. */
  readonly loadedPlaces = joinLoadables<unknown>([this.jobSites, this.potentialRequirements]);

  readonly searchTask = task(this, { policy: 'restartable' }, function* (text: string): Flow {
    yield* sleep(TYPING_PAUSE_MS);
    this.searchText = text.trim();

    if (this.searchText.length >= SHORTEST_SEARCH) yield* this.locations.query({ q: text.trim() });
  });

  /** Chooses a place by its option's value. Null clears the field. */
  readonly choose = (value: string | null): void => {
    this.setLocationTask.start(value);
    this.props.onChoosing?.(waitUntil(() => this.setLocationTask.isIdle));
  };

  readonly setLocationTask = task(this, { policy: 'restartable' }, function* (value: string | null): Flow {
    if (!value) this.props.onChange(null);
    const choosing = this.choices.find((choice) => choice.value === value)?.choose();
    if (choosing) yield* choosing;
  });

  get choices(): Choice[] {
    const { onChange } = this.props;
    const { locations } = this;

    const places: Choice[] = [
      ...(this.potentialRequirements.value ?? []).map((need) => ({
        value: `${need.id}|requirement`,
        label: need.jobProductionPlan?.formattedJobName ?? 'Unnamed plan',
        description: describeNeed(need),
        group: 'Plans that need it',
        choose: () => this.chooseNeed(need),
      })),
      ...(this.jobSites.value ?? []).map((site) => ({
        value: `${site.id}|job-site`,
        label: site.name ?? '',
        description: site.address,
        group: "The day's job sites",
        *choose() {
          onChange(yield* locations.ofJobSite(site));
        },
      })),
      ...this.savedLocations.map((location) => ({
        value: location.id,
        label: location.name ?? '',
        group: 'Saved locations',
        choose: () => onChange(location),
      })),
    ];

    return [...places.filter(({ label }) => containsText(label, this.searchText)), ...this.newPlaces];
  }

  private get newPlaces(): Choice[] {
    const { origin, locationType } = this.props;
    const starting = (value: string, label: string, values: SelectLocationState['newLocation']): Choice => ({
      value,
      label,
      group: 'New location',
      choose: () => {
        this.newLocation = values;
      },
    });

    return compact([
      starting('new_pin', 'Drop a new pin', {}),
      origin && locationType === 'destination'
        ? starting('new_from_origin', 'Near the pickup', {
            name: joinPresent([origin.name, 'drop'], ' - '),
            latitude: origin.latitude,
            longitude: origin.longitude,
          })
        : null,
    ]);
  }

  private get savedLocations(): MovementLocation[] {
    const { origin, destination } = this.props;

    return sortBy(
      this.locations.held.filter((location) => location !== origin && location !== destination),
      'name',
    );
  }

  private get time(): Date {
    return this.props.dateTime ?? this.use(Clock).now();
  }

  private *chooseNeed(need: PlanNeed): Flow {
    this.props.onChange(yield* this.locations.ofNeed(need));
    this.props.onSelectRequirement?.(need);
  }
}
