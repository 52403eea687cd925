import { Directive, Type, inject } from '@angular/core';
import type { Route } from '@angular/router';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { from, switchMap } from 'rxjs';

import { getUIVersion } from '@app/core/state/interface.selector';
import { MissingCodeComponent } from './missing-code.component';
import { TitleService } from './title.service';

type Loader = () => Promise<Type<unknown>>;
type Screens = { current: Loader; classic?: Loader } | { current?: Loader; classic: Loader };

/** The template of every bridge, which has to import `NgComponentOutlet`. */
export const bridgeTemplate = '<ng-container [ngComponentOutlet]="screen() ?? null" />';

/** The route of a bridge. The previous page stays until the screen has loaded, and also if that fails. */
export function bridgeTo(bridge: Type<VersionBridge>): Pick<Route, 'component' | 'resolve'> {
  const screens: () => Screens = bridge.prototype.screens;
  return {
    component: bridge,
    resolve: { screen: () => loaderOf(screens(), inject(Store).selectSignal(getUIVersion)())() },
  };
}

/** The screen for the chosen interface generation, or the only one there is. */
const loaderOf = ({ current, classic }: Screens, isNew: boolean): Loader =>
  (isNew ? current : classic) ?? current ?? classic!;

/** Shows a screen in the chosen interface generation, or in the only one that has it. */
@Directive({ host: { class: 'flex flex-1 flex-col md:min-h-0' } })
export abstract class VersionBridge {
  protected readonly titleService = inject(TitleService);
  protected readonly store = inject(Store);
  protected readonly showNewUI$ = this.store.select(getUIVersion);
  protected readonly screen = toSignal(this.showNewUI$.pipe(switchMap((isNew) => from(this.load(isNew)))));
  /** The page's own layout, as last reported by its switch. */
  version = '';

  changeView(state: string): void {
    if (state) this.version = state;
  }

  /** The new and the classic screen, or the only one there is. */
  protected abstract screens(): Screens;

  private load(isNew: boolean): Promise<Type<unknown>> {
    return loaderOf(this.screens(), isNew)().catch(() => MissingCodeComponent);
  }
}
