import { EMPTY } from 'rxjs';

/** Stands in for the `DialogRef` of a panel or dialog that a test renders without its layer. */
export const layerStub = (close: (result?: unknown) => void = () => undefined) => ({
  close,
  config: {},
  containerInstance: { _addAriaLabelledBy: () => undefined, _removeAriaLabelledBy: () => undefined },
  backdropClick: EMPTY,
  keydownEvents: EMPTY,
});
