import { lightCopy } from '@data/records/record';

export class BranchHelpText extends lightCopy('branch-help-texts-list-items', 'broker', [
  'companyName',
  'helpText',
]) {}
