import { PLAYS } from '../objective-query';
import { PlaybookRoute } from './playbook.route';

export class PlaysRoute extends PlaybookRoute {
  protected override get objectiveFilter(): object {
    return PLAYS;
  }
}
