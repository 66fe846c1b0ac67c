/** One measurement. Less is better, and a value over its budget fails the run. */
export interface Figure {
  name: string;
  value: number;
  budget: number;
  unit: string;
}
