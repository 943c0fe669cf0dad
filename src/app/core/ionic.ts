import { EnvironmentProviders, inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import type { IonicConfig } from '@ionic/core';
import { initialize, setAssetPath as setFrameworkAssets } from '@ionic/core/components';

/**
 * Does what the framework's own provider does, but for the router, which this app has no use for, and the overlays,
 * which come later.
 */
export function provideIonic(config: IonicConfig & { useSetInputAPI: boolean }): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ConfigToken, useValue: config },
    provideAppInitializer(() => {
      document.documentElement.classList.add('ion-ce');
      // Icons are files of the app, fetched by name on first use. Whichever package defines them first draws them all.
      setFrameworkAssets(document.baseURI);
      initialize(inject(ConfigToken));
    }),
    AngularDelegate,
  ]);
}
