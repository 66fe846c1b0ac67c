import { Service } from '@core/services/service';
import type { Loadable } from '@core/tasks/loadable';
import { LoadedOnce } from '@data/loading/loaded-once';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { TeamMemberOption } from '@records/organizations/organization';

type Team = readonly TeamMemberOption[];

/** Loads a customer's team when the first select shows it. Several selects on one screen share this load. */
export class CustomerTeams extends Service {
  readonly #teams = new Map<string, LoadedOnce<Team>>();

  forCustomer(id: Maybe<string>): Loadable<Team> {
    const team = this.#teams.get(id ?? '') ?? this.#newTeam(id);
    this.#teams.set(id ?? '', team);

    return team;
  }

  #newTeam(id: Maybe<string>): LoadedOnce<Team> {
    const store = this.use(Store);

    return new LoadedOnce<Team>(
      this,
      function* () {
        if (!id) return [];

        const customer = yield* store.find('customer', id, {
          reload: true,
          meta: { customer: 'team_member_options' },
        });
        return customer.teamMemberOptions ?? [];
      },
      { reloadsWhenShown: true },
    );
  }
}
