import { PlaybookRoute, PLAYS } from './playbook.route';

export class PlaysRoute extends PlaybookRoute {
  protected override get objectiveFilters(): object[] {
    return [PLAYS];
  }
}
