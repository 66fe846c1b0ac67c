import { view } from '@data/records/record';

export class BranchHelpText extends view('branch-help-texts-list-items', 'broker', [
  'companyName',
  'helpText',
]) {}
