import { useViewState } from '@core/views/use-view-state';
import { FormController, type FormOptions } from './form-controller';

/** The controller of a form, for use in an `observer`. Hand it to `<Form>` and spread its fields on inputs. */
export function useForm<Model extends object, Saved = unknown>(
  options: FormOptions<Model, Saved>,
): FormController<Model, Saved> {
  return useViewState(FormController<Model, Saved>, options);
}
