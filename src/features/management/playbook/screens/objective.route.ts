import { PlaybookRoute } from './playbook.route';

/** One objective with all that hangs on it, also once it has been abandoned. */
export class ObjectiveRoute extends PlaybookRoute {}
